// The three gift packs, each sold once in a life, and the Sunday offer: power magic with an hour of free
// levels on top. The callers decide when to offer them.
#pragma once

void loadGiftOffers();

bool isShowBuyButton(); // a pack for gold is still to be had
