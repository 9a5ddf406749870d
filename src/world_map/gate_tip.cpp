#include "world_map/gate_tip.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/widgets.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/friends.h"
#include "player/player.h"
#include "rules/tables.h"
#include "runtime/edition.h"
#include "runtime/layouts.h"
#include "runtime/map_table.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/texts.h"
#include "world_map/chapter_gate.h"
#include "world_map/friends_on_map.h"
#include "world_map/missing_stars.h"

#include <algorithm>
#include <string>

namespace
{
constexpr Point middle_of_screen{160, 240};
constexpr int first_gate = 1040;
constexpr int helpers_needed = 3;

void show(Node& view, const std::string& member, bool shown)
{
	if (Node* part = view.member(member))
		part->visible = shown;
}

std::int64_t secondsLeft()
{
	return GetBasicInfo().getRemainUnlockmapTime(wallSeconds()).seconds_left;
}

void showClock(Node& view, std::int64_t seconds)
{
	const std::int64_t parts[] = {seconds / 3600, seconds % 3600 / 60, seconds % 60};
	int digit = 0;
	for (const std::int64_t part : parts)
		for (const std::int64_t value : {part / 10 % 10, part % 10})
			view.member<Sprite>("digit_" + std::to_string(++digit))
				->setFrame("NumPVE1_" + std::to_string(value));
}

void countDown(Node& view)
{
	show(view, "vip", !GetBasicInfo().getIsVIP2() && gui27_Table.currentUnit == first_gate);
	showClock(view, secondsLeft());
	every(1, view.lifetime(), [&view] { showClock(view, secondsLeft()); });
}

void showHelper(Node& place, std::int64_t player)
{
	place.visible = true;
	const auto helper = getCommonSocialDataWithPlayerID(player);
	if (!helper)
		return; // no longer a friend, but the help counts
	place.member<Sprite>("face")->setFrame(frameOfFace(helper->FriendFace));
	place.member<Label>("name")->setText(nameOfFriend(*helper));
}

void showHelpers(Node& view)
{
	const auto help = GetBasicInfo().GetHelpUnlockPlayerInfo();
	for (std::size_t k = 0; k < help.players.size(); ++k)
		showHelper(*view.member("helper_" + std::to_string(k + 1)), help.players[k]);
	show(view, "ask", help.count < helpers_needed);
	show(view, "open", help.count >= helpers_needed);
}

void showStars(Node& view)
{
	const GateRow* gate = MapLockConf(gui27_Table.currentUnit);
	if (!gate)
		return;
	const std::int64_t stars = GetBasicInfo().unit.StarCount;
	view.member<Label>("stars")->setText(std::to_string(stars) + "/" + std::to_string(gate->star));
	const std::int64_t missing = std::max<std::int64_t>(gate->star - stars, 0);
	if (missing > 0)
		view.member<Label>("hint")->setText(text(11) + " " + std::to_string(missing) + " " + text(12));
	view.member<ProgressBar>("bar")->setPercent(
		100 * static_cast<float>(stars) / static_cast<float>(std::max<std::int64_t>(gate->star, 1)));
	if (gui27_Table.currentUnit > first_gate)
		view.member<Label>("price")->setText(TARGET_PLATFORM_ID == PLATFORM_ANDROID ? "2" : "20");
	showHelpers(view);
}

void countdownPressed()
{
	closeGateTip();
	if (secondsLeft() == 0)
		tapGate();
	else
		showTimeChannelTipView(GateTip::stars);
}

void closePressed()
{
	if (!gui27_Table.canTouch)
		return;
	gui27_Table.isOpenNewGame = true;
	closeGateTip();
}

void wantsMoreStars()
{
	if (!gui27_Table.canTouch)
		return;
	gui27_Table.isOpenNewGame = true;
	closeGateTip();
	gui02Init();
}
}

void showTimeChannelTipView(GateTip mode)
{
	if (!gui27_Table.canTouch || !gui27_Table.gameLayer)
		return;
	closeGateTip();
	Node& layer = showModulLayer(*gui27_Table.gameLayer);
	gui27_Table.channelTipView = &layer;
	const NodePtr view = getLayoutNode("Gui02", middle_of_screen);
	layer.addChild(view);
	if (mode == GateTip::countdown)
		countDown(*view);
	else
		showStars(*view);
	view->play(mode == GateTip::countdown ? "Timeline1" : "Timeline2");
}

void closeGateTip()
{
	if (gui27_Table.channelTipView)
		gui27_Table.channelTipView->remove();
	gui27_Table.channelTipView = nullptr;
}

void loadGateTip()
{
	declareVar("XCmenuhomepageSelector27_172", countdownPressed);
	declareVar("XCmenuhomepageSelector02_01", closePressed);
	declareVar("XCmenuhomepageSelector02_02", wantsMoreStars);
	declareVar("XCMenu02_02", joinVip2);
}
