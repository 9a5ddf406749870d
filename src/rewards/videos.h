// Small gifts for watching: the daily video, the one for energy, the open-air cinemas along the
// river, and the day's video tasks. A gift is armed only when its video begins, and comes only
// when that was seen to its end.
#pragma once

bool isAdvertisingOn(); // until the player buys gold
void loadVideos();
