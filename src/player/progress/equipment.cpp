#include "player/progress/equipment.h"

#include "engine/draw/canvas.h"
#include "player/client.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "player/progress/card_data.h"
#include "player/progress/item_data.h"
#include "rules/cards/equipment.h"
#include "rules/cards/repository.h"

#include <algorithm>

itemMgr::itemMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mItemMgr", SYS_ITEM)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("get",
		[this](const auto& reply)
		{
			if (reply.error != 0)
				return heroRequestRefused(reply.error);
			announceLastDraw();
		});
	registerNotify("levelUp",
		[this](const auto& reply)
		{
			const EquipmentRecord* item = getUnit(reply.extra[0].whole());
			if (reply.error != 0 || !item)
				return heroRequestRefused(reply.error);
			player.mArmyMgr.updateArmyItemStat(item->UId);
			levelUpItemCallback(*item);
		});
}

void itemMgr::sendItemGetRequest(int draw_kind, std::function<void()> close)
{
	const auto draws_made = [] { return drawsOf(g_client.player->mCooldownMgr.units).made; };
	buyFromServer(*this, "get", {Value(draw_kind)}, {.close = std::move(close), .owned = draws_made});
}

void itemMgr::sendItemLevelUpRequest(std::int64_t item, std::function<void()> close)
{
	buyFromServer(*this, "levelUp", {Value(item)}, {.close = std::move(close)});
}

void itemMgr::announceLastDraw()
{
	const Draws draws = drawsOf(player.mCooldownMgr.units);
	const EquipmentRecord* item = getUnit(draws.item);
	if (!item)
		return logerror("a draw has brought an item that is not here:", draws.item);
	if (draws.result == DrawResult::new_item)
	{
		itemGetAddCallback(*item);
	}
	else if (draws.result == DrawResult::upgrade)
	{
		player.mArmyMgr.updateArmyItemStat(item->UId);
		itemGetModCallback(*item);
	}
	else
	{
		BasicRecord old = player.mBasicInfo.unit;
		old.Money -= draws.coins;
		itemGetMoneyCallback(old);
		itemGetMoneyForItemCallback(*item);
	}
}

itemMgr& GetItemMgr()
{
	return g_client.player->mItemMgr;
}

// --- what screens show ---

std::optional<CommonItemData> getBaseItemDataWithDataId(std::int64_t data_id)
{
	const Value& row = GetData("Item", data_id);
	if (row.isNone())
		return {};
	const CardWords& words = wordsOf(seriesOf(data_id));
	return CommonItemData{.DataId = data_id,
		.Name = words.name,
		.Note = words.note,
		.Icon = row["Icon"].text(),
		.Quality = row["Quality"].whole(),
		.Subclass = row["Subclass"].whole(),
		.Level = EquipmentRecord{.DataId = data_id}.Level(),
		.BaseStatsID = row["BaseStatsID"].whole(),
		.StatsID = row["StatsID"].whole(),
		.ExclusiveCard = row["ExclusiveCard"].whole(),
		.ExclusiveStatsID = row["ExclusiveStatsID"].whole()};
}

std::optional<CommonItemData> getCommonItemDataWithUId(std::int64_t item)
{
	const EquipmentRecord* held = GetItemMgr().getUnit(item);
	std::optional<CommonItemData> shown = held ? getBaseItemDataWithDataId(held->DataId) : std::nullopt;
	if (shown)
	{
		shown->UId = item;
		shown->IsNew = GetItemMgr().newItemUIds.contains(item);
		shown->IsInArmy = std::ranges::count(GetArmyMgr().pets(), item) > 0;
	}
	return shown;
}

std::size_t getItemsNum()
{
	return GetItemMgr().units.size();
}

std::string getItemSpriteFrame(const std::string& icon)
{
	return frameExists(icon) ? icon : "Cards_sword";
}

std::string getItemQualitySpriteFrame(std::int64_t quality)
{
	return "Equipment_quality_" + std::to_string(std::clamp<std::int64_t>(quality, 1, best_quality));
}
