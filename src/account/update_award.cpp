// One popup with two faces: what a newer app would bring, and the gift for having fetched it. Both may stand
// at once. While the app is being fetched, the map's button tells how far it is.
#include "account/update_screens.h"
#include "engine/scene/widgets.h"
#include "phone/updater.h"
#include "phone/web.h"
#include "player/goods/basic_info.h"
#include "player/goods/basic_slots.h"
#include "rules/updates.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/updates.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/fixed_words.h"
#include "runtime/text/texts.h"
#include "runtime/ui/long_text.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int whole = 100; // percent

constexpr int text_award_title = 3560;
constexpr int text_news = 3562; // when the server has announced nothing
constexpr int text_app_is_here = 3566;
constexpr FixedWords still_downloading{"安装包下载中，请稍候。。。", 4210};
constexpr FixedWords download_failed{"安装包下载失败！", 4211};

Popup award;
Popup announcement;
bool app_is_coming = false;

void closeOwnPopup(int, Button* button)
{
	const Node* root = button;
	while (root && root != award.get())
		root = root->parent();
	(root ? award : announcement).remove();
}

void awardHasCome(const Value& ids)
{
	std::vector<int> items;
	for (const Value& id : ids.list())
		items.push_back(static_cast<int>(id.whole()));
	award.remove();
	jumpanimation(middle_of_screen, 0, 0, items);
}

void claim()
{
	getUpdateAwardCallback.set(award, awardHasCome);
	GetBasicInfo().getUpdateAward();
}

void updateTheApp()
{
	const std::string& package = checkUpdateData.clientUpdateURL;
	if (TARGET_PLATFORM_ID == PLATFORM_ANDROID)
		cDownloadAndInstall(package.empty() ? storePageAddress() : package);
	else
		open_App_Store(own_store_id);
	announcement.remove();
}

// The update button stands while the app comes, whether or not an update is on offer as well.
void endDownload(const std::string& words)
{
	app_is_coming = false;
	setMapButtonNote(MapButton::update, "");
	refrshVersion();
	showTip(words, TipColor::grey);
}

void setDownLoadApkPercent(const Value::List& arguments)
{
	const std::int64_t percent = firstOf(arguments).whole();
	if (percent >= whole)
		return endDownload(text(text_app_is_here));
	app_is_coming = true;
	showMapButton(MapButton::update);
	setMapButtonNote(MapButton::update, std::to_string(percent) + "%");
}

void showDownloadFailTip(const Value::List&)
{
	endDownload(download_failed.readable());
}
}

void showUpdatedAwardUI(int mode, Node* parent)
{
	if (gui27_Table.gameLayer && app_is_coming)
		return showTip(still_downloading.readable(), TipColor::grey);
	const bool is_award = mode == update_award_mode;
	Popup& popup = is_award ? award : announcement;
	popup.open("Gui41", {.parent = parent, .backKey = false});
	popup.show("award", is_award);
	popup.show("news", !is_award);
	if (Node* shelf = popup.member("goods"))
		showGoods(*shelf, update_award);
	if (is_award)
		popup.setText("frame/title", text(text_award_title));
	else
		setLongText(popup, "announcement",
			checkUpdateData.announcement.empty() ? text(text_news) : checkUpdateData.announcement);
}

void loadUpdateAward()
{
	award = announcement = {};
	app_is_coming = false;
	declareVar("XCmenu41_01", closeOwnPopup);
	declareVar("XCmenu41_02", claim);
	declareVar("XCmenu41_03", updateTheApp);
	declareVar("setDownLoadApkPercent", setDownLoadApkPercent);
	declareVar("showDownloadFailTip", showDownloadFailTip);
}
