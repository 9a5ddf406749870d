// What other modules call of the map. `world_map/` defines it.
#pragma once

#include "engine/scene/node.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// Sets the map up on its scene: in the completion of the switch to "gateScene".
// With `probeAnimate` a level was reached just now, and the boat sails there; `focus_level` is where the
// map opens instead of at the boat.
void gui27Init(bool probeAnimate = false, int focus_level = 0);
void keepMapReady(const Lifetime& until); // it will open soon: its pictures are made
void goToMap(int from_level, bool opens_new_level = false);
void goToNextLevel(int from_level, bool opens_new_level); // by way of the map
void goToReachedLevel();                                  // the map opens with the panel of the highest level
void popUpGateWayView(int level, Node& parent);           // the level's entry panel
void startLevelOfPanel();                                 // presses its start button, if it is open
void goOnWithoutLevelPanel(); // the panel was closed: a paused level goes on, a finished one leads to the map
void JumpNewGateWay();        // a level was skipped while the map is open
// Does the player still tap where "next level" or a skip was? He means the next level then, and none of the signs
// and cinemas that the map has brought there. `world_map/level_taps.h` has an example.
bool isNextLevelMeant();
// At once, or as soon as the map's last popup has gone and its reward has arrived. What waits longest comes
// first.
void whenMapIsFree(std::function<void()> go_on);
void showPVEBasicInfor(); // energy and money over the map

// The buttons around the map. Each shows only while it has something to offer; the others move up to close
// the gap.
enum class MapButton
{
	offers,
	discount,
	daily_video,
	video_tasks,
	update,
	announcement,
	sign_in,
	mail,
	vip,
	gifts,
	rescue,
	store,
	events,
	festival,
	rate
};
Node* mapButton(MapButton button); // none away from the map, where all that follows does nothing
void showMapButton(MapButton button, bool shown = true);
void setMapButtonNote(MapButton button, std::string words); // views left, a countdown; "" for none
void refreshStarCountLabel();
void refreshRateButton();
void refreshSpringFestivalEntry();
void refrshVersion();                // the update button
void refrshAllTips();                // dots, and the one bubble
constexpr int map_bubble_tag = 1994; // on the button that it points to
// The screen that a bubble pointed to was opened: the bubble of this day key stays away until tomorrow.
void bubbleWasFollowed(const char* day_key);

// Takes what a start costs and opens the level. False when it was refused; then the player has been told why.
struct LevelStart;
bool bookLevelStart(const LevelStart& start);
void offerEnergy(); // to a player who has too little for a start

enum class Story
{
	before, // the boat goes to a new level
	after   // it has arrived
};
void playDialogue(int level, Story when, std::function<void()> done = {}); // at once when there is none

// Something that was won flies to its counters; grants nothing. An item 0 leaves its place empty.
void jumpanimation(Point from, std::int64_t money, std::int64_t gold, const std::vector<int>& items,
	std::function<void()> done = {});
// Coins, gold and these items that are not won yet: they fly from the screen's middle to where they wait.
void showOffReward(Node& layer, Point to, const std::vector<int>& items, std::function<void()> done);
void dailyanimation1(Point from); // a shower of gold
void dailyanimation2(Point from); // ... of coins
void dailyanimation3(Point from); // energy
