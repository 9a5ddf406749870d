// The dialog of an update that can wait: it offers the download, shows how far it is and asks for a new
// start. After that start it comes once more, with a gift.
#include "account/reward_flight.h"
#include "account/update_screens.h"
#include "core/log.h"
#include "phone/phone.h"
#include "phone/updater.h"
#include "player/goods/basic_info.h"
#include "player/goods/basic_slots.h"
#include "player/news/version_check.h"
#include "rules/updates.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/updates.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/long_text.h"
#include "runtime/ui/tips.h"

#include <cmath>

namespace
{
constexpr double megabyte = 1024 * 1024;

constexpr int text_size = 39;
constexpr int text_news = 3543; // for an update without words of its own
constexpr int text_failed = 3549;

Popup dialog;

std::string sizeInWords(std::int64_t bytes)
{
	const double hundredths = std::ceil(static_cast<double>(bytes) * 100 / megabyte);
	return text(text_size) + joinedText(hundredths / 100) + "M";
}

void showState(std::string_view timeline)
{
	if (Node* states = dialog.member("states"))
		states->play(timeline);
}

void Login08_close()
{
	dialog.close();
}

void closeAfterReward()
{
	gRefreshTopBarHandler();
	Login08_close();
}

void rewardHasCome(std::int64_t result)
{
	if (result != 0)
		return closeAfterReward();
	dialog.enable("states/take", false);
	ShowGetTip(middle_of_screen, 0, 0, {version_reward.items.front().id}, closeAfterReward);
}

void closeWhenTaken()
{
	if (!GetBasicInfo().CheckCodeVersion())
		closeAfterReward();
}

void updateNow()
{
	showState("Update2");
	ChooseToDownloadFile();
}
}

void Login08_init(bool reward_form)
{
	dialog.open(
		"Update01", {.parent = reward_form ? gui27_Table.gameLayer.get() : nullptr, .backKey = false});
	if (!dialog)
		return;
	versionRewardCallback.set(dialog, rewardHasCome);
	if (reward_form)
		followData(dialog, closeWhenTaken);
	showState(reward_form ? "Update4" : "Update1");
	dialog.setText("states/size", sizeInWords(downloadTotalBytes));
	if (Node* shelf = dialog.member("states/goods"))
		showGoods(*shelf, version_reward);
	setLongText(dialog, "states/announcement", ANNOUNCEMENT.empty() ? text(text_news) : ANNOUNCEMENT);
}

void showUpdateProgress(int percent)
{
	dialog.setText("states/percent", std::to_string(percent) + "%");
	dialog.setPercent("states/bar", static_cast<float>(percent));
}

void showUpdateFinished()
{
	showState("Update3");
}

void showUpdateFailed()
{
	if (dialog)
		showTip(text_failed);
	Login08_close();
	refrshVersion();
}

void loadUpdateDialog()
{
	dialog = {};
	declareVar("Update01_01", updateNow);
	declareVar("Update01_02", Login08_close);
	declareVar("Update01_03", ExitApp);
	declareVar("Update01_04", [] { GetBasicInfo().GetCodeVersionReward(); });
}
