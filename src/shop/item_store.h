// The store of boosters and energy, for gold or coins: packages, single items, and packages that are on sale
// for some days. Every purchase goes through the item's popup. A timed package also has a popup of its own,
// in which it is bought in one step.
#pragma once

void loadItemStore();
