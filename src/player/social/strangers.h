// Players who are no friends yet. Each reply has its own names for the same things; screens get one record.
#pragma once

#include "player/social/friends.h"

#include <vector>

CommonSocialData readFoundPlayer(const Value& reply);
std::vector<CommonSocialData> readRecommendedPlayers(const Value& reply); // without rows that name nobody
