#include "heroes.h"

#include "player/client.h"
#include "player/player.h"
#include "rules/cards/equipment.h"
#include "server/player_data.h"

namespace
{
// "cards": by slot, skill and health level. "equipment":
// by series, the level. "worn": three series, 0 for none.
nlohmann::json describe(const HeroBooks& books)
{
	nlohmann::json report = {{"cards", nlohmann::json::object()}, {"equipment", nlohmann::json::object()}};
	for (const auto& [id, card] : books.cards)
	{
		const CardLevels levels = levelsOfCard(books.cooldowns, card.DataId);
		report["cards"][std::to_string(slotOfCard(card.DataId))] = {levels.StuntLv, levels.HPMaxLv};
		if (id == books.army.card)
			report["leader"] = slotOfCard(card.DataId);
	}
	for (const auto& [id, item] : books.equipment)
		report["equipment"][std::to_string(seriesOf(item.DataId))] = item.Level();
	for (const std::int64_t item : itemsWorn(books.cooldowns))
		report["worn"].push_back(books.equipment.contains(item) ? seriesOf(books.equipment[item].DataId) : 0);
	const Draws draws = drawsOf(books.cooldowns);
	report["boxes"] = draws.Box;
	report["draws"] = draws.made;
	return report;
}
}

nlohmann::json heroesReport()
{
	if (!g_client.player)
		return {};
	PlayerAbstract& me = *g_client.player;
	nlohmann::json report = describe(
		{me.mBasicInfo.unit, me.mCardMgr.units, me.mArmyMgr.unit, me.mItemMgr.units, me.mCooldownMgr.units});
	report["strength"] = me.mArmyMgr.totalCP(); // 0 until a screen has counted it
	return report;
}

nlohmann::json heroesAtServer(PlayerData kept)
{
	return describe({kept.basic, kept.cards, kept.army, kept.equipment, kept.cooldowns});
}
