// The card of one player, which every list of players opens.
#pragma once

void loadPlayerCard();
