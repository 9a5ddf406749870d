// A player's face, name and members' badge, wherever one is shown: on a card, in a list, in a ranking.
#pragma once

#include "engine/geometry.h"

#include <string>

class Node;
class Sprite;
struct CommonSocialData;

// Fills the members `face`, `name` and `vip`. Name and picture are those of the social network, where the
// player has some; of the picture, `side` pixels are shown, from `margin` pixels inside its edge.
void showPortrait(const Node& card, const CommonSocialData& player, float margin = 5, float side = 80);
void showPortrait(const Node& card, const CommonSocialData& player, const Rect& cut); // from the upper left
void showPlainPortrait(const Node& card, const CommonSocialData& player); // the game's own name and face

// The parts of `showPortrait`, for places that have no name or no badge.
void showFace(Sprite& face, const CommonSocialData& player, const Rect& cut);
std::string portraitName(const CommonSocialData& player);
std::string ownPlayerId(); // a dash until a server has given one

void showRankMedal(const Node& row, int place); // members: medal, place
