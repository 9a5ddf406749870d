// What moves while the player thinks: animals blink, the goals wink one after the other, and after a while a
// possible move hops. The level's clock starts the winks and the hint when their time has come.
#pragma once

bool pveCanPlayTopBarStandby();
bool pveCanPlayTipStandby();
void pveTopBarStandByAnimation(); // the goals above the board, in turn
void PVEshowTipAnimation();       // a possible move, then a colour of animals looks around

// From now on animals of this board blink, now and then, each for itself.
void letAnimalsBlink();
