// The state of the world map that several modules share: what the player has chosen there, which of its
// popups are open, and what the map is busy with. `world_map/` fills it in; the handle of a node that is not
// on the screen is null.
#pragma once

#include "board/level.h"
#include "core/callback_slot.h"
#include "core/handle.h"
#include "rules/define.h"
#include "runtime/ui/popup.h"

#include <array>

class ListView;
class Node;

// One of the three boosters that the level's entry panel offers.
struct MapBoosterSlot
{
	Handle<Node> node;
	LevelOffer item;
	bool lock = true;      // the level lies before the first one that offers it
	bool pressing = false; // its choosing still plays
	bool choose = false;   // the player takes it along
};

// What the map's rescue button tells.
enum class RescueTip
{
	none,
	friend_waits, // a friend can be saved today
	reward_waits
};

struct MapTable
{
	// What was chosen for the level that starts next. It outlives the map: the battle screen reads it.
	int wayPoint = MIN_MAPID;
	std::array<MapBoosterSlot, 3> tools;
	int eggCount = 0; // of the third booster, 0 to 3
	int gameMode = 0;

	Handle<Node> gameLayer; // the map's root, exactly while the player is on the map
	Handle<ListView> tableView;
	int currentUnit = 0;  // the highest reached level, as the map shows it
	int currentIndex = 0; // the page in focus, from 0

	bool probeAnimate = false; // a level was reached, and the boat has not arrived there yet
	// False while the map sets itself up: levels, signs and most buttons ignore taps then, but not the boat and
	// the button back to it.
	bool canTouch = true;
	bool isOpenNewGame = false; // the player has begun something: no panel may open by itself

	// --- popups and blockers ---
	Popup moduleLayer;         // a level's entry panel or a sign's story: one takes the other's place
	Handle<Node> moduleLayer1; // while the boat sails or a gate opens
	Popup rookieModuleLayer;   // over the panel, until its lesson comes
	Popup channelTipView;
	Popup scoreUsTipNode;

	// --- the edge ---
	Handle<Node> missionNode; // the rescue button
	RescueTip missionTip = RescueTip::none;
	Handle<Node> pnlArrow; // the finger at the reward centre

	// --- the chapter gate ---
	Handle<Node> tunnel;
	bool isOpeningTunnel = false;
	CallbackSlot<> tunnelopenCallback; // plays its opening
};
inline MapTable gui27_Table;

inline void forgetChosenBoosters()
{
	gui27_Table.tools = {};
	gui27_Table.eggCount = 0;
}

// Shows the currency bar that is in sight anew; screens call it after money has changed.
inline CallbackSlot<> gRefreshTopBarHandler;
inline CallbackSlot<> mainSceneLimitRefreshCallback; // the item store was left: a timed sale may be over

// Ends the story of the rescue mission: the rescue screen's button for going there.
inline CallbackSlot<> gomission;
