// The seven heroes: the player looks through them, buys or tries one, lets it grow, and makes it the leader.
#pragma once

void loadHeroCards();
