// Heroes and equipment as `show heroes` prints them, on either side.
#pragma once

#include <nlohmann/json.hpp>

struct PlayerData;

nlohmann::json heroesReport(); // null without a player
nlohmann::json heroesAtServer(PlayerData kept);
