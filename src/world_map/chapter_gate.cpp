#include "world_map/chapter_gate.h"

#include "core/chance.h"
#include "core/steps.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/tables.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "world_map/gate_tip.h"
#include "world_map/level_taps.h"
#include "world_map/map_screen.h"
#include "world_map/pages.h"
#include "world_map/places.h"
#include "world_map/player_boat.h"
#include "world_map/story.h"

#include <cstdlib>
#include <string>

namespace
{
constexpr int seen_from = 20; // a gate is built for a player who is fewer levels away
constexpr int above_levels = 10;

constexpr int gift_place = 4; // of the six places in a reward's flight
constexpr int wheel_turns = 3;
constexpr int wheel_spins = 6;

struct GateLook
{
	const char* layout;
	Point at;
};
constexpr GateLook even_page{"Gui27.0", {160, 170}};
constexpr GateLook odd_page{"Gui27.57", {160, 10}};

int gui27GetRandomItemAward()
{
	return gate_gifts[static_cast<std::size_t>(randomUpTo(static_cast<int>(gate_gifts.size()))) - 1];
}

// --- An opened gate.

// The server may refuse an opening that the game has booked and begun to show.
bool isClosedAgain()
{
	return getFirstMaxMapID() <= gui27_Table.currentUnit;
}

void sailThrough()
{
	if (isClosedAgain())
	{
		removeCoverOfVoyage();
		return rebuildPages();
	}
	gui27_Table.probeAnimate = true;
	if (gui27_Table.tunnel)
		gui27_Table.tunnel->remove();
	gui27_Table.currentUnit = getFirstMaxMapID();
	playDialogue(gui27_Table.currentUnit, Story::before, [] { pushNewGateWayPoint(true); });
}

void playOpening()
{
	gui27_Table.isOpeningTunnel = false;
	refreshBoat();
	Node* gate = gui27_Table.tunnel.get();
	if (!gate || isClosedAgain())
		return sailThrough();
	gate->play("Timeline2");
	after(gate->timelineLength("Timeline2"), mapVisit(), sailThrough);
}

void gateIsOpen(int gift)
{
	gui27_Table.isOpeningTunnel = true;
	gui27_Table.moduleLayer1 = &showModulLayer(*gui27_Table.gameLayer); // until the boat has gone through
	gui27_Table.tunnelopenCallback.set(mapVisit(), playOpening);
	if (getFirstMaxMapID() != first_gate + 1)
		return gui27_Table.tunnelopenCallback.callAndClear();
	// The first gate gives a booster.
	std::vector<int> items(gift_place);
	items.back() = gift;
	drawGift(gift, wheel_turns, wheel_spins,
		[items]
		{
			jumpanimation(
				middle_of_screen, 0, 0, items, [] { gui27_Table.tunnelopenCallback.callAndClear(); });
		});
}

bool isOpening()
{
	return gui27_Table.isOpeningTunnel || gui27_Table.probeAnimate;
}

void shakeGate()
{
	if (gui27_Table.tunnel)
		gui27_Table.tunnel->play("shake");
}
}

GateAnswer unlockGate(GateKey key)
{
	if (isOpening())
		return GateAnswer::refused;
	const int gift = gui27GetRandomItemAward();
	const GateAnswer answer = GetBasicInfo().UnlockMap(gui27_Table.currentUnit, key, {}, gift);
	if (answer == GateAnswer::opened && gui27_Table.gameLayer)
		gateIsOpen(gift);
	return answer;
}

void checkIsOpenGateWay(Node& page)
{
	const int level = levelAt(page.tag, 0);
	const GateRow* row = MapLockConf(level);
	if (level >= MAX_MAPID || !row || std::abs(level - gui27_Table.currentUnit) >= seen_from)
		return;
	const GateLook& look = page.tag % 2 == 0 ? even_page : odd_page;
	const NodePtr gate = getLayoutNode(look.layout, look.at);
	gate->name = "gate";
	setText(*gate, "stars", std::to_string(GetBasicInfo().unit.StarCount) + "/" + std::to_string(row->star));
	page.addChild(gate, above_levels);
	gate->play("Timeline1");
	gui27_Table.tunnel = gate;
}

void tapGate()
{
	if (!gui27_Table.canTouch || isOpening())
		return;
	// A player who taps on where "next level" was wants that level offered, and asks for no other way to it.
	const bool is_tapped_on = isNextLevelMeant();
	if (!is_tapped_on)
		noteThatPlayerActs();
	const int level = gui27_Table.currentUnit;
	const GateRow* row = MapLockConf(level);
	const ReachedLevelRecord* record = g_client.player->mMapMgr.getUnit(level);
	if (!row || !record || !isPassed(*record) || !isLevelMeant(level + 1))
		return shakeGate();
	if (unlockGate(GateKey::stars) != GateAnswer::needs_stars)
		return;
	if (is_tapped_on)
		return shakeGate();
	showTimeChannelTipView(row->needLockTime ? GateTip::countdown : GateTip::stars);
}

void loadChapterGates()
{
	declareVar("XCmenuhomepageSelector27_70", tapGate);
	declareVar("XCmenuhomepageSelector27_71", tapGate);
	loadGateTip();
}
