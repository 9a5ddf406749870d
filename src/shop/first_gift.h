// The first gift, which costs nothing, with membership for gold beside it. Taking the gift leads on to the
// VIP pack.
#pragma once

void loadFirstGift();
