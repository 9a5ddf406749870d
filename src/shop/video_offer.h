// The ship that crosses the board asks: will the player watch a video for a gift?
#pragma once

void loadVideoOffer();
