#include "player/link/requests.h"

#include "core/clock.h"
#include "core/steps.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/link/link.h"
#include "player/link/server_clock.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace
{
constexpr double overlay_seconds = 20;
constexpr double data_patience = 30; // s on a live link; a server of another make may never tell its data

constexpr int text_answer_lost = 3160;
constexpr int text_checking_purchase = 3161;
constexpr int text_was_bought = 3162;
constexpr int text_was_not_bought = 3163;

constexpr std::int64_t any_message = 0;

struct OpenRequest
{
	std::int64_t answer = any_message; // the code of the operation
	std::optional<Purchase> purchase;
};

struct Holdings
{
	std::int64_t gold = 0, coins = 0, goods = 0;
};

// The device knows of everything but this purchase. So the purchase shows in what the server's messages
// change, whatever the player has earned and spent in the meantime.
struct LostPurchase
{
	OpenRequest request;
	double linked_since = 0;
	bool data_was_told = false;
	Holdings before{}; // the message that is being handled
	Holdings change{};
};

std::vector<OpenRequest> requests; // oldest first
std::optional<LostPurchase> lost;
Lifetime overlay_time;

void timeIsUp();

bool start(OpenRequest request, const std::function<void()>& send, bool can_be_closed)
{
	if (!CheckNetConnected(true))
		return false;
	if (resetIsWished()) // what the player sees is about to be replaced
	{
		showTip(text_data_is_fetched);
		return false;
	}
	requests.push_back(std::move(request));
	showRequestOverlay(can_be_closed);
	overlay_time.renew();
	after(overlay_seconds, overlay_time, timeIsUp);
	send();
	awaitBytes();
	return true;
}

std::int64_t codeOf(std::string_view answer)
{
	return answer.empty() ? any_message : cGetMessageCode(answer);
}

std::function<void()> senderOf(NetAbstract& unit, std::string_view operation, Value::List arguments)
{
	return [&unit, operation, arguments = std::move(arguments)]
	{ unit.sendServerList(operation, arguments); };
}

void endOldest(std::int64_t answer)
{
	const auto request = std::ranges::find(requests, answer, &OpenRequest::answer);
	if (request == requests.end())
		return;
	requests.erase(request);
	if (requests.empty())
		closeRequestOverlay();
}

// --- An answer is lost.

Holdings holdings()
{
	const auto& owned = lost->request.purchase->owned;
	return {GetBasicInfo().unit.Gold, GetBasicInfo().unit.Money, owned ? owned() : 0};
}

// During a reset the player is only partly there.
bool canMeasure()
{
	return lost && g_client.player && !resetIsOpen();
}

void addChange()
{
	const Holdings now = holdings();
	lost->change.gold += now.gold - lost->before.gold;
	lost->change.coins += now.coins - lost->before.coins;
	lost->change.goods += now.goods - lost->before.goods;
}

void giveUpWaiting()
{
	if (requests.empty())
		return;
	closeRequestOverlay();
	for (const OpenRequest& request : std::exchange(requests, {}))
		if (request.purchase)
		{
			lost = {.request = request, .linked_since = gameTime()};
			if (canMeasure())
				lost->before = holdings();
			if (request.purchase->close)
				request.purchase->close();
		}
	showTip(lost ? text_checking_purchase : text_answer_lost);
}

void timeIsUp()
{
	breakSilentLink();
	if (requests.empty())
		return;
	giveUpWaiting();
	OnCheckServerTime(); // other bytes have come since the request; this shows whether they still do
}

// The server's data takes effect once no operation and no answer waits in the queue: see queue.h.
void settleWhenKnown()
{
	const packetCacheMgr& queue = g_client.player->mPacketCache;
	if (!lost->data_was_told || resetIsWished() || queue.allPacketCount() > 0 || !queue.unit.answers.empty())
		return;
	const Holdings change = lost->change;
	const bool was_bought =
		lost->request.purchase->owned ? change.goods > 0 : change.gold < 0 || change.coins < 0;
	lost.reset();
	showLastingTip(was_bought ? text_was_bought : text_was_not_bought);
	gRefreshTopBarHandler();
	lostPurchaseCallback(was_bought);
}
}

bool askServer(std::string_view answer, const std::function<void()>& send, bool can_be_closed)
{
	return start({.answer = codeOf(answer), .purchase = {}}, send, can_be_closed);
}

bool buyFromServer(std::string_view answer, const std::function<void()>& send, Purchase purchase)
{
	return mayStartPurchase() &&
		start({.answer = codeOf(answer), .purchase = std::move(purchase)}, send, false);
}

bool askServer(NetAbstract& unit, std::string_view operation, Value::List arguments)
{
	return askServer(operation, senderOf(unit, operation, std::move(arguments)));
}

bool buyFromServer(NetAbstract& unit, std::string_view operation, Value::List arguments, Purchase purchase)
{
	return buyFromServer(operation, senderOf(unit, operation, std::move(arguments)), std::move(purchase));
}

bool mayStartPurchase()
{
	if (lost)
		showTip(text_checking_purchase);
	return !lost &&
		std::ranges::none_of(requests, [](const OpenRequest& open) { return open.purchase.has_value(); });
}

// --- for the link ---

void forgetRequests()
{
	requests.clear();
	lost.reset();
}

void hearMessage(const std::function<void()>& handle)
{
	endOldest(any_message);
	if (canMeasure())
		lost->before = holdings();
	handle();
	if (!canMeasure())
		return;
	addChange();
	settleWhenKnown();
}

void operationWasAnswered(std::int64_t operation_code)
{
	endOldest(operation_code);
	if (lost && lost->request.answer == operation_code)
		lost->data_was_told = true; // late, but it has come
}

void serverHasToldItsData()
{
	if (lost)
		lost->data_was_told = true;
}

void requestsAreLost()
{
	giveUpWaiting();
	if (lost)
		lost->data_was_told = false;
}

void watchRequests()
{
	if (lost && !CheckNetConnected())
		lost->linked_since = gameTime();
	if (lost && gameTime() - lost->linked_since > data_patience)
		lost.reset();
}
