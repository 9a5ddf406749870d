#include "level/belongings.h"

#include "board/attempt.h"
#include "core/clock.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/level_records.h"
#include "rules/cooldown_ids.h"
#include "rules/events/activities.h"
#include "rules/events/videos.h"
#include "rules/shop/gifts.h"
#include "runtime/state/tables.h"
#include "runtime/ui/counting.h"

namespace
{
const ReachedLevelRecord* recordOf(int level)
{
	return g_client.player ? g_client.player->mMapMgr.getUnit(level) : nullptr;
}

// The numbers over the map tell of the level's reward when that flies to them.
void bookOnMap()
{
	basicInfo& basic = GetBasicInfo();
	const std::int64_t coins = basic.unit.Money;
	const std::int64_t energy = basic.getStamina(wallSeconds());
	if (g_client.player->mMapMgr.UploadPVE(presentResult()))
		pveCheckViewTable.newGate = true;
	keepForLater(Later::stars, Balance::coins, basic.unit.Money - coins);
	keepForLater(Later::stars, Balance::energy, basic.getStamina(wallSeconds()) - energy);
}
}

int getTempItemCount(int item)
{
	return g_client.player ? static_cast<int>(g_client.player->mPackageMgr.getTempItemCount(item)) : 0;
}

void addTempItem(int temp_item, int count)
{
	if (g_client.player)
		g_client.player->mPackageMgr.addTempItem(temp_item, count);
}

void clearTempItem()
{
	if (g_client.player)
		g_client.player->mPackageMgr.clearTempItem();
}

int inLevelPrice(int item)
{
	const InGamePrice* price = InGameItemConfig(item);
	return price ? static_cast<int>(price->price) : 0;
}

bool buyItemInGame(int item)
{
	return g_client.player && g_client.player->mPackageMgr.buyItemInGame(item);
}

void giveItemForVideo(int item)
{
	if (!g_client.player)
		return;
	g_client.player->mBasicInfo.sendAdsGet(VideoFor::extra_moves);
	g_client.player->mPackageMgr.buyClientPay_mode(getIDWithDataId(item), 1);
}

bool hasRated()
{
	return !g_client.player || g_client.player->mBasicInfo.ratedThisVersion();
}

bool hasSuperGift()
{
	return !g_client.player || g_client.player->mPackageMgr.isGiftBought(GIFT_SUPER);
}

std::optional<int> starsOfLevel(int level)
{
	const ReachedLevelRecord* record = recordOf(level);
	return record ? std::optional(static_cast<int>(record->honorPve)) : std::nullopt;
}

void UploadPVE(std::function<void()> then)
{
	if (g_client.player && !CheckMapId(PGameData.wayPoint))
		g_client.player->mActMgr.UploadPVE(presentResult(), collectedInRun());
	else if (g_client.player)
		bookOnMap();
	then();
}

void uploadQuit(int level)
{
	if (g_client.player && CheckMapId(level))
		g_client.player->mMapMgr.uploadQuit(level);
	else if (g_client.player && isFestivalStage(level))
		g_client.player->mActMgr.uploadQuit(level);
}

// Nothing is lost on a stage that was passed today already. Stages that were passed yesterday don't count.
bool quitLosesStages(int level)
{
	if (!g_client.player || !isFestivalStage(level) || level == first_festival_level)
		return false;
	PlayerAbstract& player = *g_client.player;
	return player.mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_SPRING_FESTIVAL) &&
		!isStagePassed(player.mActMgr.units, level);
}

void addTodayPlayTimes()
{
	if (g_client.player)
		g_client.player->mBasicInfo.addTodayPlayTimes(wallSeconds());
}

bool isVip2()
{
	return g_client.player && g_client.player->mBasicInfo.hasVIP2Benefits();
}
