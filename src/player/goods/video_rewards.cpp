// What videos and a shared picture bring: booked here at once, and queued for the server.
#include "core/chance.h"
#include "core/clock.h"
#include "player/goods/basic_slots.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/events/videos.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int paid_in_gold = 1; // as the server is told of a daily video
constexpr int paid_in_coins = 2;

constexpr int text_shared_already = 1380;

void keep(PlayerAbstract& player)
{
	player.booksHaveChanged();
	player.mBasicInfo.refreshStaminaAlarmNotify();
}

void tellDailyPay(const VideoPay& pay)
{
	if (pay.gold > 0)
		showTip(text(text_gold_gained) + std::to_string(pay.gold), TipColor::grey);
	else if (pay.money > 0)
		showTip(text(text_coins_gained) + getCommaNumberString(pay.money), TipColor::grey);
}
}

VideoPay basicInfo::sendAdsGet(VideoFor kind)
{
	const std::int64_t now = wallSeconds();
	const BasicRecord before = unit;
	const VideoPay pay = bookVideo(player.books(), kind, now);
	keep(player);
	if (kind == VideoFor::daily)
	{
		sendServerCache("AdsGet", static_cast<int>(kind), now, pay.money > 0 ? paid_in_coins : paid_in_gold);
		tellDailyPay(pay);
		AdsRewardGetCallBack1();
	}
	else
	{
		sendServerCache("AdsGet", static_cast<int>(kind), now);
		showGain(before, unit);
	}
	AdsRewardGetCallBack();
	return pay;
}

VideoDay basicInfo::getIsCanGetAdsReward(std::int64_t time) const
{
	return videoDay(player.mCooldownMgr.units, time);
}

bool basicInfo::sendAdsRewardGet()
{
	const std::int64_t now = wallSeconds();
	const bool granted = bookVideoBonus(player.books(), now);
	if (granted)
		keep(player);
	sendServerCache("AdsRewardGet", now);
	AdsRewardGetCallBack();
	return granted;
}

void basicInfo::sendAdsInGame()
{
	const std::int64_t now = wallSeconds();
	if (!bookShip(player.mCooldownMgr.units, now))
		return;
	player.mCooldownMgr.UpdateToFile();
	sendServerCache("sendAdsInGame", now);
}

ShipPrize basicInfo::sendAdsInGameReward(std::int64_t failures, bool (*is_of_use)(std::int64_t item))
{
	const std::int64_t now = wallSeconds();
	ShipPrize prize;
	do
		prize = shipPrize(randomUpTo(ship_lots), failures);
	while (prize.item != 0 && !is_of_use(prize.item));
	if (prize.item != 0)
	{
		player.mPackageMgr.addTempItem(prize.item + one_level_copy, 1);
		return prize;
	}
	if (!bookShipGold(player.books(), prize.gold, now))
		return {};
	keep(player);
	sendServerCache("sendAdsInGameReward", prize.gold, now);
	return prize;
}

void basicInfo::getSSAward()
{
	const std::int64_t now = wallSeconds();
	if (!bookShareReward(player.books(), now))
		return showTip(text_shared_already);
	keep(player);
	sendServerCache("getSSAward", now);
	getSSAwardCallback();
}
