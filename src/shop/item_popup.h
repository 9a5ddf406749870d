// The popup about one item: to buy it, to read about it, or to use it. It never closes itself after a
// purchase or a use: the screen that opened it does so, when the answer has come.
#pragma once

#include <cstdint>

void loadItemPopup();

enum class Win1711Type
{
	kBuyItem,
	kExplainItem,
	kUseItem
};
void win17_11_init(std::int64_t item, Win1711Type mode = Win1711Type::kBuyItem);

// --- Currently unused: kept as part of the interface.
std::int64_t getcurrBuyItemID(); // the mall row of the item shown last; 0 for none
std::int64_t getBuyNum();
