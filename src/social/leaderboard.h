// A level's leaderboard: a strip under the level's panel and under its result, which opens into a long list.
#pragma once

void loadLeaderboard();
