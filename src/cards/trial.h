// A hero whom the player does not have comes along for one level, which costs and earns nothing. When it is
// over, won or lost, the player is back at the hero's card.
#pragma once

void beginHeroTrial(int slot); // of the card in the collection, from 1
