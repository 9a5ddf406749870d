// The reward centre: all that is on offer, a page each, under a strip of tabs. A page whose offer is used up
// leaves; the others keep their order.
#pragma once

void loadRewardCenter();
