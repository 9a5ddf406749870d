#include "shop/offer_goods.h"

#include "engine/scene/actions.h"
#include "rules/shop/items.h"
#include "runtime/player.h"
#include "runtime/screens/shop.h"
#include "runtime/text/formats.h"
#include "runtime/text/level_names.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"

#include <algorithm>
#include <string>

namespace
{
constexpr int most_in_a_row = 3;
constexpr Point step{84, -60};
constexpr float first_pops_after = 0.2f;
constexpr float next_pops_after = 0.06f;
constexpr float pop_seconds = 0.25f;

constexpr int text_most_energy = 3060;

struct Good
{
	std::string icon, name, count, opens_at = {};
};

std::vector<Good> goodsOf(const Reward& reward, std::int64_t stamina)
{
	std::vector<Good> goods;
	if (stamina > 0)
		goods.push_back({"Item_10", text(text_most_energy), std::to_string(stamina)});
	if (reward.gold > 0)
		goods.push_back({"Item15", text(text_gold), getCommaNumberString(reward.gold)});
	if (reward.money > 0)
		goods.push_back({"Item16", text(text_coins), getCommaNumberString(reward.money)});
	for (const ItemCount& item : reward.items)
		if (const ItemInfo* info = itemInfo(item.id))
			goods.push_back({info->Icon, info->Name, "x" + std::to_string(item.count), opensAt(item.id)});
	return goods;
}

// Rows are as even as they can be, and each stands in the middle.
Point placeOf(int index, int count)
{
	const int rows = (count + most_in_a_row - 1) / most_in_a_row;
	const int full_row = (count + rows - 1) / rows;
	const int row = index / full_row;
	const int in_this_row = std::min(full_row, count - row * full_row);
	const auto fromMiddle = [](int place, int of) { return static_cast<float>(2 * place - (of - 1)) / 2; };
	return {fromMiddle(index % full_row, in_this_row) * step.x, fromMiddle(row, rows) * step.y};
}
}

std::string opensAt(std::int64_t booster)
{
	const ItemInfo* info = itemInfo(booster);
	return info && info->FirstLevel > getFirstMaxMapID() ? levelAndAbove(info->FirstLevel) : "";
}

void showGoods(const Popup& offer, const Reward& reward, std::int64_t stamina)
{
	if (Node* shelf = offer.member("goods"))
		showGoods(*shelf, reward, stamina);
}

void showGoods(Node& shelf, const Reward& reward, std::int64_t stamina)
{
	const std::vector<Good> goods = goodsOf(reward, stamina);
	int index = 0;
	for (const Good& good : goods)
	{
		const NodePtr cell = getLayoutNode("Offer_good", placeOf(index, static_cast<int>(goods.size())));
		setPicture(*cell, "icon", good.icon);
		setText(*cell, "name", good.name);
		setText(*cell, "count", good.count);
		setText(*cell, "opens_at", good.opens_at);
		if (!good.opens_at.empty())
			cell->play("Later");
		cell->scale = {};
		shelf.addChild(cell);
		cell->run(sequence(wait(first_pops_after + next_pops_after * static_cast<float>(index++)),
			overshoot(scaleTo(pop_seconds, 1))));
	}
}
