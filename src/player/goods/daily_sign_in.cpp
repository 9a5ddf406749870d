// The daily sign-in. With a link the server decides. Without one the phone does it by the same rule and tells
// the server later, but only while it is on the internet, where its clock is likely to be right.
#include "core/chance.h"
#include "core/clock.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/deferred_action.h"
#include "player/link/link.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/events/sign_in.h"

namespace
{
Lifetime wish; // to sign in: the first way that carries it out ends all others

void askForInternet(std::function<void(bool)> answered)
{
	CheckConnectCURL(
		[wanted = wish.token(), answered = std::move(answered)](bool reachable)
		{
			if (!wanted.expired() && g_client.player)
				answered(reachable);
		});
}

void signAtServer()
{
	wish.renew();
	askServer(GetBasicInfo(), "DailyWork");
}

void makeUpAtServer(std::function<void()> close)
{
	wish.renew();
	// The day may bring more gold than it costs, so the purse alone does not tell.
	buyFromServer(GetBasicInfo(), "DailyWorkFix", {},
		{.close = std::move(close), .owned = [] { return GetBasicInfo().unit.ReMask; }});
}

// With neither link nor internet the player waits, and the game calls the login gateway again.
void makeUpOrWait(bool reachable, std::function<void()> close)
{
	if (reachable)
		return GetBasicInfo().getDailyFix();
	if (CheckNetConnected())
		return makeUpAtServer(std::move(close));
	wish.renew();
	waitForAnswer();
	if (!g_client.IsConnected())
		connectToGate();
}

void stopWaitingAndSign(bool reachable)
{
	if (!reachable)
		return;
	wish.renew();
	dropDeferredAction();
	answerHasCome();
	GetBasicInfo().getDaily();
}

void signOrWait(bool reachable)
{
	if (reachable)
		return GetBasicInfo().getDaily();
	waitForAnswer();
	doWhenConnected(signAtServer, deferred_daily_seconds, [] { askForInternet(stopWaitingAndSign); });
}

void keepAndTell(PlayerAbstract& player, const SignedDay& day)
{
	player.booksHaveChanged();
	for (const std::int64_t package : day.sales)
		OpenLimitlayer(package);
	dailyCallback(day.told());
	mainSceneDailyCallback();
}
}

void basicInfo::sendDailyRequest()
{
	if (CheckNetConnected())
		return signAtServer();
	askForInternet(signOrWait);
}

void basicInfo::sendDailyFixRequest(std::function<void()> close)
{
	if (CheckNetConnected())
		return makeUpAtServer(std::move(close));
	if (mayStartPurchase())
		askForInternet([close](bool reachable) { makeUpOrWait(reachable, close); });
}

void basicInfo::getDaily()
{
	const std::int64_t now = wallSeconds();
	const int roll = randomUpTo(highestRoll(unit, now));
	const SignedDay day = signToday(player.books(), now, roll, SignedBy::phone);
	if (day.ordinal == 0)
		return;
	sendServerCache("Daily", roll, now);
	if (day.withheld)
		dailyWithheldCallback();
	keepAndTell(player, day);
}

void basicInfo::getDailyFix()
{
	const std::int64_t now = wallSeconds();
	const SignedDay day = makeUpDay(player.books(), now);
	if (day.lacks_gold)
		return;
	if (roundAt(unit, now).offset >= 0)
		sendServerCache("DailyFix", now);
	keepAndTell(player, day);
}
