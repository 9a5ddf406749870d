// What the map offers and shows of membership: the gift button, which chooses an offer that fits the player,
// the members' badge, and what greets the player once in a run.
#pragma once

constexpr int last_level_without_offers = 1025; // up to there the energy popup brings no offers along

void loadMapOffers();

void gui27refreshVip(); // the badge
bool vipRewardWaits();  // one that a tap on the badge gives
void welcomeMember();   // on entry, once a run
void refrshVIPgift();   // on entry, once a run: Sunday's offer
void setupVipOnEntry(); // from now on the map follows what is bought on top of it

void chooseOffer(); // the gift button
