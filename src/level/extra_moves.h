// Out of moves, or out of time: Nak slumps, and a panel offers a little more of it before the level is lost.
#pragma once

void loadExtraMovesOffer(); // the module: its buttons
void fillExtraMovesOffer(); // anew: the player may have got the booster that it sells
void closeExtraMovesOffer();
