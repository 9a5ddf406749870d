#include "world_map/gate_tip.h"

#include "core/clock.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/friends.h"
#include "player/player.h"
#include "rules/tables.h"
#include "runtime/edition.h"
#include "runtime/map_table.h"
#include "runtime/names.h"
#include "runtime/popup.h"
#include "runtime/screens/shop.h"
#include "runtime/texts.h"
#include "world_map/chapter_gate.h"
#include "world_map/friends_on_map.h"
#include "world_map/missing_stars.h"

#include <algorithm>
#include <string>

namespace
{
constexpr int first_gate = 1040;
constexpr int helpers_needed = 3;

Popup& tip = gui27_Table.channelTipView;

std::int64_t secondsLeft()
{
	return GetBasicInfo().getRemainUnlockmapTime(wallSeconds()).seconds_left;
}

void showClock()
{
	const std::int64_t seconds = secondsLeft();
	int digit = 0;
	for (const std::int64_t part : {seconds / 3600, seconds % 3600 / 60, seconds % 60})
		for (const std::int64_t value : {part / 10 % 10, part % 10})
			tip.setPicture("digit_" + std::to_string(++digit), "NumPVE1_" + std::to_string(value));
}

void countDown()
{
	tip.show("vip", !GetBasicInfo().getIsVIP2() && gui27_Table.currentUnit == first_gate);
	showClock();
	every(1, tip.lifetime(), showClock);
}

void showHelpers()
{
	const auto help = GetBasicInfo().GetHelpUnlockPlayerInfo();
	for (std::size_t k = 0; k < help.players.size(); ++k)
	{
		const std::string place = "helper_" + std::to_string(k + 1);
		tip.show(place); // the help counts, also of one who is no longer a friend
		if (const auto helper = getCommonSocialDataWithPlayerID(help.players[k]))
		{
			tip.setPicture(place + "/face", frameOfFace(helper->FriendFace));
			tip.setText(place + "/name", nameOfFriend(*helper));
		}
	}
	tip.show("ask", help.count < helpers_needed);
	tip.show("open", help.count >= helpers_needed);
}

void showWaysThrough()
{
	const GateRow* gate = MapLockConf(gui27_Table.currentUnit);
	if (!gate)
		return;
	const std::int64_t stars = GetBasicInfo().unit.StarCount;
	tip.setText("stars", std::to_string(stars) + "/" + std::to_string(gate->star));
	if (stars < gate->star)
		tip.setText("hint", text(11) + " " + std::to_string(gate->star - stars) + " " + text(12));
	tip.setPercent(
		"bar", 100 * static_cast<float>(stars) / static_cast<float>(std::max<std::int64_t>(gate->star, 1)));
	if (gui27_Table.currentUnit > first_gate)
		tip.setText("price", TARGET_PLATFORM_ID == PLATFORM_ANDROID ? "2" : "20");
	showHelpers();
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
	const bool waits = mode == GateTip::countdown;
	tip.open("Gui02", {.opening = waits ? "Timeline1" : "Timeline2", .onClose = closePressed});
	waits ? countDown() : showWaysThrough();
}

void closeGateTip()
{
	tip.close();
}

void loadGateTip()
{
	declareVar("XCmenuhomepageSelector27_172", countdownPressed);
	declareVar("XCmenuhomepageSelector02_01", closePressed);
	declareVar("XCmenuhomepageSelector02_02", wantsMoreStars);
	declareVar("XCMenu02_02", joinVip2);
}
