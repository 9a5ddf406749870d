// The lucky draw: one turn of the peacock's wheel a day. What it lands on stays the player's prize, also over
// a restart, until a picture of it is shared and it is claimed.
#pragma once

void loadLuckyDraw();
