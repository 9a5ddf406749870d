// What follows a level in the player's data: it is skipped, or what was achieved in it is paid.
#include "core/clock.h"
#include "phone/analytics.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/levels/achievements.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/state/tables.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_skips_gained = 1378;
constexpr int text_skips = 1379;
}

void basicInfo::JumpMap() const
{
	if (getFirstMaxMapID() < MAX_MAPID)
		pveCheckViewTable.jumpMapCallBack(TYPE_JUMPMAP_READY);
}

SkipAnswer basicInfo::startJumper()
{
	const std::int64_t now = wallSeconds();
	const std::int64_t level = getFirstMaxMapID();
	const SkipAnswer answer = skipHighestLevel(player.books(), now);
	player.booksHaveChanged();
	if (answer == SkipAnswer::none_left)
	{
		buyJumpNumLayerInit();
		return answer;
	}
	sendServerCache("JumpMap", now);
	if (answer == SkipAnswer::skipped)
		levelWasSkipped(level);
	return answer;
}

void basicInfo::levelWasSkipped(std::int64_t level)
{
	if (getFirstMaxMapID() > level)
		nextLevelHasOpened();
	AnalyticsOnEvent("JumpStage", {{"stage", std::to_string(level)}});
	pveCheckViewTable.jumpMapCallBack(TYPE_JUMPMAP_SUCCESS);
}

void basicInfo::startBuyJumpNum(std::int64_t count)
{
	const std::optional<std::int64_t> price = priceOfSkips(count);
	if (!price)
		return;
	if (!hasGold(*price))
		return offerGold();
	const std::int64_t now = wallSeconds();
	const std::int64_t left = skipRecord(player.mCooldownMgr.units, now).Flag1 += count;
	player.mCooldownMgr.UpdateToFile();
	addGold(-*price);
	sendServerCache("BuyJumpNum", count, now);
	showTip(text(text_skips_gained) + std::to_string(count) + text(text_skips), TipColor::grey);
	pveCheckViewTable.buyJumpNumCallBack(left);
}

std::vector<ReachedLevelRecord> basicInfo::GetJumpMapInfo() const
{
	std::vector<ReachedLevelRecord> skipped;
	if (!player.mCooldownMgr.GetCoolDownInfoByID(COOL_JUMP_MAP))
		return skipped;
	for (std::int64_t level = first_skippable_level; level <= getFirstMaxMapID(); ++level)
	{
		const ReachedLevelRecord* record = player.mMapMgr.getUnit(level);
		if (record && isSkipped(*record))
			skipped.push_back(*record);
	}
	return skipped;
}

bool basicInfo::GetachieveAward(int achievement)
{
	const std::int64_t now = wallSeconds();
	const Award* paid = claimAchievement(player.books(), achievement, now);
	if (!paid)
		return false;
	player.booksHaveChanged();
	sendServerCache("GetachieveAward", achievement, now);
	if (paid->Awardtype == AWARD_TYPE_GOLD)
		showTip(text(text_gold_gained) + std::to_string(paid->Awardnum), TipColor::grey);
	return true;
}
