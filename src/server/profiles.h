// Names and pictures from the social networks: what a login brings along, and what games may ask about them.
#pragma once

#include "server/world.h"

// The packet's cursor is at nickname, picture address, its digest and sex.
// A login without them changes nothing.
void takeSocialProfile(PlayerData& player, Packet& login);

// The answers' values. A request's cursor is at the count of its ids.
Value::List ownProfile(const PlayerData& player);
Value::List wholeProfiles(Packet& question, World& world);
Value::List simpleProfiles(Packet& question, World& world);
