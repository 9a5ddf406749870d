// Who rates the game on its store page is thanked with gold, once for each version.
#pragma once

void loadRating();
