#include "world_map/gate_tip.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "player/social/friends.h"
#include "player/social/portrait.h"
#include "rules/levels/gates.h"
#include "rules/tables.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/social.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "world_map/chapter_gate.h"
#include "world_map/map_screen.h"
#include "world_map/missing_stars.h"

#include <string>
#include <utility>

namespace
{
constexpr int price_on_android = 2; // of the later gates, where the game itself takes no gold
constexpr Rect face_in_picture{7, 7, 83, 83};
constexpr int text_collect = 11;
constexpr int text_more_stars = 12;

Popup& tip = gui27_Table.channelTipView;

// --- The wait.

int secondsLeft()
{
	return static_cast<int>(GetBasicInfo().getRemainUnlockmapTime(wallSeconds()).seconds_left);
}

void showClock()
{
	tip.setText("clock", getTimeFromSeconed(secondsLeft()));
}

void offerMembership()
{
	tip.show("vip", !GetBasicInfo().getIsVIP2() && gui27_Table.currentUnit == first_gate);
}

void countDown()
{
	tip->play("Timeline1");
	offerMembership();
	followData(tip, offerMembership);
	showClock();
	every(1, tip.lifetime(), showClock);
}

// --- The other ways through: stars, gold, friends.

void showStars(std::int64_t needed)
{
	const std::int64_t stars = GetBasicInfo().unit.StarCount;
	tip.setText("stars", std::to_string(stars) + "/" + std::to_string(needed));
	if (stars >= needed)
		return;
	tip.setPercent("bar", 100 * static_cast<float>(stars) / static_cast<float>(needed));
	tip.setText(
		"hint", text(text_collect) + " " + std::to_string(needed - stars) + " " + text(text_more_stars));
}

std::int64_t price()
{
	if (const std::int64_t taken = goldTakenAtGate(bookedPlatform()); taken > 0)
		return taken;
	const bool cheaper = TARGET_PLATFORM_ID == PLATFORM_ANDROID && gui27_Table.currentUnit > first_gate;
	return cheaper ? price_on_android : gate_price;
}

void showHelpers()
{
	const auto help = GetBasicInfo().GetHelpUnlockPlayerInfo();
	for (std::size_t k = 0; k < help.players.size(); ++k)
	{
		const std::string place = "helper_" + std::to_string(k + 1);
		tip.show(place + "/face"); // the help counts, also of one who is no longer a friend
		if (const auto helper = getCommonSocialDataWithPlayerID(help.players[k]))
		{
			showFace(*tip.member<Sprite>(place + "/face"), *helper, face_in_picture);
			tip.setText(place + "/name", portraitName(*helper));
		}
	}
	tip.show("ask", help.count < gate_helpers);
	tip.show("open", help.count >= gate_helpers);
}

void showWaysThrough()
{
	tip->play("Timeline2");
	if (const GateRow* gate = MapLockConf(gui27_Table.currentUnit))
		showStars(gate->star);
	tip.setNumber("price/amount", price());
	showHelpers();
	followData(tip, showHelpers);
}

// --- Its buttons.

void closeGateTip()
{
	tip.close();
}

void tryOtherWays()
{
	std::exchange(tip, {}).close(); // the other ways open in its place, and it shrinks away below them
	secondsLeft() == 0 ? tapGate() : showTimeChannelTipView(GateTip::stars);
}

void lookForStars()
{
	closeGateTip();
	gui02Init();
}

void openWith(GateKey key)
{
	closeGateTip();
	unlockGate(key);
}

// A player who lacks the gold is led to the store, and presses here again afterwards. Only a payment that was
// made for the gate itself runs the slot.
void payGold()
{
	if (secondsLeft() == 0) // the wait has ended behind the open tip, and the way is free
		return tryOtherWays();
	UnlockMapSuccessCallback.set(mapVisit(), [] { openWith(GateKey::gold); });
	GetBasicInfo().hasGold(gate_price) ? UnlockMapSuccessCallback.callAndClear() : offerGold();
}

void askFriends()
{
	closeGateTip();
	win05_init(FriendList::choose, [](const std::vector<std::int64_t>& friends)
		{ GetBasicInfo().UnlockMap(gui27_Table.currentUnit, GateKey::ask_friends, friends); });
}
}

void showTimeChannelTipView(GateTip mode)
{
	if (!gui27_Table.canTouch || !gui27_Table.gameLayer)
		return;
	tip.open("Gui02");
	mode == GateTip::countdown ? countDown() : showWaysThrough();
}

void loadGateTip()
{
	declareVar("XCmenuhomepageSelector02_01", closeGateTip);
	declareVar("XCmenuhomepageSelector27_172", tryOtherWays);
	declareVar("XCmenuhomepageSelector02_02", lookForStars);
	declarePurchase("XCmenuhomepageSelector27_72", payGold);
	declareVar("XCmenuhomepageSelector27_74", askFriends);
	declareVar("XCmenuhomepageSelector27_75", [] { openWith(GateKey::friends); });
}
