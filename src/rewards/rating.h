// Rating the game on its store page gives gold, once for each version.
#pragma once

void loadRating();
