// The levels that still lack stars, for players who need more of them. A tap goes straight to a level.
#pragma once

void loadMissingStars();
void gui02Init();
