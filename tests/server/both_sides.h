// For tests that look at what the game holds and at what its server keeps.
#pragma once

#include "server/server_fixture.h"

#include "rules/cooldowns.h"

struct BothSidesTest : ServerTest
{
	// Starts the game with a player whose data `past` has changed on the server before.
	void startWith(const std::function<void(PlayerData&)>& past)
	{
		startGame();
		pass(2);
		PlayerData data = kept();
		past(data);
		PlayerStore(folder / visited / "server.db").save(g_client.getAccountId(), data);
		closeGame();
		pass(2);
	}

	void expectBothSidesAgree()
	{
		PlayerAbstract& me = player();
		ASSERT_TRUE(CheckNetConnected());
		ASSERT_EQ(me.mPacketCache.allPacketCount(), 0);
		PlayerData here;
		here.profile = me.mPlayerBase.unit;
		here.basic = basic();
		here.cards = me.mCardMgr.units;
		here.army = me.mArmyMgr.unit;
		here.equipment = me.mItemMgr.units;
		here.missions = me.mMissionMgr.units;
		here.levels = me.mMapMgr.units;
		here.items = me.mPackageMgr.units;
		here.cooldowns = me.mCooldownMgr.units;
		ASSERT_EQ(held(here), held(kept()));
	}

	// The player's data as text, so that a failure shows what differs. Energy is counted up to now.
	static std::string held(PlayerData data)
	{
		BasicRecord& basic = data.basic;
		std::string all = joinedText(data.profile.playerName, data.profile.faceImage, "coins", basic.Money,
			"gold", basic.Gold, "operations", basic.PacketId, "level", basic.MaxMap, "stars", basic.StarCount,
			"lesson", basic.RookieStep, "energy", RefreshStamina(basic, wallSeconds()).stamina, "cards",
			data.cards.size(), data.army.card);
		for (const auto& [id, level] : data.levels)
			all +=
				joinedText("\nlevel", id, level.scorePve, level.honorPve, level.IsGetPve, level.playCountPve);
		for (const auto& [id, item] : data.items)
			if (item.Count > 0)
				all += joinedText("\nitem", id, item.Count, item.LimitTime);
		for (const auto& [id, piece] : data.equipment)
			all += joinedText("\nequipment", id, piece.DataId);
		for (const auto& [id, mission] : data.missions)
			all += joinedText("\nmission", id, mission.isDone, mission.dateEnd);
		for (const auto& [id, cooldown] : data.cooldowns)
			if (!hasEnded(cooldown, wallSeconds()))
				all += joinedText("\ncooldown", id, cooldown.EndTime, cooldown.Flag1);
		return all;
	}
};
