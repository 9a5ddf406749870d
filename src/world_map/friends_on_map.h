// Who else is on the river: each friend's face at the highest level that he has reached, and at the last
// level the player who has come furthest of all. Friends at one level stand behind each other; a tap fans
// them out.
#pragma once

#include "rules/define.h"

#include <string>

class Node;
struct CommonSocialData;

// The depth of the player's boat on its page. Friends that are fanned out lie higher.
constexpr int above_friends = 100 * MAX_MAPID + 1;

void loadFriendsOnMap();
void buildFriendMarkerList(); // once a visit, before the first page
void showfriendship(Node& page);

std::string frameOfFace(std::int64_t face);

void askForTopPlayer();
void showTopPlayerMarker(Node& page);
