// One full-screen scene at a time: the login, the map or a level. Popups lie over them.
#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <string_view>

// Shows the login ("loadScene"), the map ("gateScene") or a level ("fightScene") with its music. `completion`
// sets the screen up: it runs at once, while the old scene still stands; at the next frame the old one leaves
// and the new one enters. Scenes that lay over the old one go with it.
void switchScene(std::string_view name, std::function<void(Node& scene)> completion = {});

extern std::string_view g_CurrMusicFileName; // what a scene switch started last
void forgetMusic();                          // a new start of the game
