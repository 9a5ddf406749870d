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

// The mall row of the item shown last; 0 for none. Nothing calls this today.
std::int64_t getcurrBuyItemID();
std::int64_t getBuyNum(); // Nothing calls this today.
