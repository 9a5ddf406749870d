// The road's heart is lost: gold buys it back, or the run ends with the coins that it has brought.
#pragma once

void loadReviveOffer(); // the module: its buttons
