// The two screens of the heroes, each a scene of its own. `cards/` defines them.
// No button of the player's game leads there: `./play --debug` has two on the map, and `playtest` has
// `open heroes` and `open equipment`.
#pragma once

#include "engine/scene/node.h"

constexpr int active_hero = -1;

void showHeroCards(int slot = active_hero); // with this card, from 1, in the middle
void showEquipment();
void showWayToHeroes(Node& map); // only with `./play --debug`

// --- while a hero is tried in a level ---
NodePtr heroOnTrial(int trial_card); // who keeps the player company beside the board
void endHeroTrial(int trial_card);   // back to its card
