// Now and then, in the middle of a level, a ship sails in where the board leaves room, and offers a gift for
// a video. It waits there until the video was watched or the level is over.
#pragma once

void loadTreasureShip();
