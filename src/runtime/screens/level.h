// What other modules call of the level. `level/` defines it.
#pragma once

#include "core/callback_slot.h"
#include "engine/scene/node.h"

#include <optional>
#include <string_view>

class Button;
class Popup;

// Builds the map and the battle screen with all that flies over its board, once, before either is needed.
void preloadingMainResource();
// A node of this layout from the node pool; a new one when all are in use.
NodePtr getPreloadingResources(std::string_view layout, std::optional<Point> position = {});
// Whether the board takes a move now (`LevelAttempt::takesMoves`). Asking also ends the reading time of the
// goal panel, so ask only when the player has touched something or pressed the back key.
bool PVECheckCanTouch();
void keepLevelReady(const Lifetime& until, int level); // it may start soon: its pictures are made
void pauseLevel();                                     // the player leaves the game for a while
void startLevel(int level);                   // from whatever screen: the battle screen opens on this level
void startLevelFrom(Popup& panel, int level); // the same; the panel shrinks away over the new board
void pGameStarTimeByRooke2();      // the countdown of a level against time, once a lesson has explained it
void unloadAdsShip();              // its video was watched: the treasure ship hands over its gift and leaves
inline CallbackSlot<> restartTick; // for a level that stops its clock for a purchase; nothing sets it today

// A hero is tried on this level, from whatever screen. Nothing of the attempt is booked.
void gui14_Init(int level, int trial_card);

// --- before a level, and after a lost one ---
void setPVeInitViewInfo(const Node& panel, int level); // fills a "Goal_panel" with what the level asks for
bool checkJumpMapButton(int level, Button& button);    // can this level be skipped? Enables the button
void buyJumpNumLayerInit();                            // no skip is left: offers some
