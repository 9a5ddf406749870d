#include "player/link/server_data.h"

#include "core/log.h"
#include "player/client.h"
#include "player/link/account_origins.h"
#include "player/link/link.h"
#include "player/link/login.h"
#include "player/link/messages.h"
#include "player/link/reconnect.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "player/progress/lucky_claims.h"
#include "player/storage/data_loop.h"
#include "rules/protocol/result_codes.h"
#include "runtime/ui/following.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace
{
struct DataRequest
{
	QueueRecord queue;             // as it was, when all of the data is asked for
	std::int64_t server_count = 0; // the highest that an answer has told meanwhile
	bool needs_full = false;
	bool holds_too_much = false; // this device still has what another has used up
};

struct OpenReset
{
	std::shared_ptr<PlayerAbstract> player; // the one that was here before
	std::int64_t rows_account = 0;
	std::int64_t level = 0; // of the player who comes
};

std::optional<DataRequest> request;
std::optional<ResetReason> wish;
bool wish_was_sent = false; // over this link
std::optional<OpenReset> reset;
std::vector<Value::List> held_back;
std::optional<std::int64_t> came_from_here; // none: a server of an earlier version has not said it
bool screen_lags = false; // it shows the server's data without what has gone out again behind it

// False for a player who stands in for an account that this device did not know or could not read.
bool playerIsTheAccounts()
{
	return !g_client.only_in_memory && !g_client.playsForAnotherAccount();
}

// What never went out was never taken, whatever the server counts: this device's data may be an older copy.
void queueWhatServerNeverGot(const QueueRecord& old)
{
	PlayerAbstract& player = *g_client.player;
	const std::int64_t counted = came_from_here.value_or(player.mBasicInfo.unit.PacketId);
	const std::int64_t taken = std::min(old.sent, counted);
	for (const auto& [number, entry] : old.cache)
		if (number > taken && !entry.empty())
		{
			player.sendWorld({entry.begin() + 1, entry.end()});
			screen_lags = true;
		}
}

void queueHeldBack()
{
	screen_lags = screen_lags || !held_back.empty();
	for (Value::List& operation : std::exchange(held_back, {}))
		g_client.player->sendWorld(std::move(operation));
}

void beginReset(std::int64_t level)
{
	saveChangedUnits();
	requestsAreLost(); // the answers that wait in the queue go with it
	if (!reset)
		reset = {g_client.player, g_client.rows_account};
	reset->level = level;
	wish = wish.value_or(ResetReason::server_wants_it);
	wish_was_sent = true;
	came_from_here.reset();
	const std::shared_ptr<PlayerAbstract> before = g_client.player;
	CreatePlayerData(g_client); // empty; the server's data follows
	if (before && !g_client.playsForAnotherAccount())
		g_client.player->mKeptResult.goOnFrom(before->mKeptResult); // a level may be in play
}

void endReset()
{
	const OpenReset ended = *std::exchange(reset, std::nullopt);
	const bool same_player = playerIsTheAccounts();
	wish.reset();
	wish_was_sent = false;
	if (request)
		request = DataRequest();
	if (g_client.playsForAnotherAccount())
		g_client.status.accountId = g_client.status.namedRowsId;
	g_client.serverDataIsHere();
	if (!same_player)
	{
		continueTutorial(GetBasicInfo().unit.RookieStep);
		queueWhatServerNeverGot(storedQueueOf(g_client.getAccountId()).value_or(QueueRecord()));
	}
	else if (ended.player)
		queueWhatServerNeverGot(ended.player->mPacketCache.unit);
	queueHeldBack();
	sendLuckyClaimsAgain(); // their answers may have gone with the old queue
	serverHasToldItsData();
	showDataWasReplaced(ended.level);
}

void breakOffReset()
{
	const OpenReset broken = *std::exchange(reset, std::nullopt);
	g_client.player = broken.player;
	g_client.rows_account = broken.rows_account;
	if (playerIsTheAccounts())
		queueHeldBack(); // there they outlive the run, and wait for the next reset's end
	showReplacedData();
}
}

void forgetServerDataRequests()
{
	request.reset();
	wish.reset();
	wish_was_sent = false;
	reset.reset();
	held_back.clear();
	came_from_here.reset();
	screen_lags = false;
}

// --- at a login ---

void requestPlayerData(bool need_full)
{
	request = {
		.queue = need_full ? g_client.player->mPacketCache.unit : QueueRecord(), .needs_full = need_full};
	came_from_here.reset();
	SendPacket.clear();
	SendPacket.write(g_client.GetPlayerId());
	SendPacket.write(need_full);
	sendWorld("C_P_RequestPlayerData", SendPacket);
}

void playerDataHasCome()
{
	dataHasChanged(); // also when nothing has: what waited for the link goes on
	const std::optional<DataRequest> answered = std::exchange(request, std::nullopt);
	if (!answered)
		return;
	serverHasToldItsData();
	serverCountsAlong(answered->server_count);
	if (g_client.player->mPacketCache.allPacketCount() == 0) // else they wait there still
		queueWhatServerNeverGot(answered->queue);
	if (answered->holds_too_much)
		g_client.player->mPacketCache.tellHoldings();
}

void hearWhatCameFromHere(std::int64_t last_number)
{
	came_from_here = last_number;
}

// The server's list came over what this device had stored, and removes nothing by itself. Another device may
// have used up some of that, or a friend's server may have been put back to an older state.
void wholeListHasCome(std::int64_t records_told, std::size_t records_here)
{
	if (request && request->needs_full && records_told < static_cast<std::int64_t>(records_here))
		request->holds_too_much = true;
}

// --- a reset ---

void wishForReset(ResetReason reason)
{
	wish = wish.value_or(reason);
	askForWishedReset();
}

void askForWishedReset()
{
	const NetStatus state = g_client.GetLoginStatus();
	const bool in_world =
		g_client.IsConnected() && (state == NET_OK || state == NET_CHECK_DATA || guestIsJoining());
	if (!wish || wish_was_sent || !in_world)
		return;
	dlog("Start request reset data...");
	wish_was_sent = true;
	expectAnswer();
	SendPacket.clear();
	SendPacket.write(g_client.GetPlayerId());
	SendPacket.write(static_cast<int>(*wish));
	sendWorld("C_P_ResetPlayerData", SendPacket);
}

bool resetIsWished()
{
	return wish.has_value();
}

bool resetIsOpen()
{
	return reset.has_value();
}

void holdBackOperation(Value::List operation)
{
	held_back.push_back(std::move(operation));
}

bool serverCountsAlong(std::int64_t count)
{
	if (wish || g_client.playsForAnotherAccount())
		return false;
	if (count <= g_client.player->mPacketCache.unit.sent)
		return true;
	if (request) // all of the data may be on its way, in several answers
		request->server_count = std::max(request->server_count, count);
	else
		wishForReset(ResetReason::server_is_ahead);
	return false;
}

void showWhatHasCaughtUp()
{
	if (!wish && g_client.player->mPacketCache.allPacketCount() == 0 && std::exchange(screen_lags, false))
		showReplacedData();
}

bool serverDataIsAwaited()
{
	return request || wish_was_sent;
}

void serverDataWillNotCome()
{
	request.reset();
	came_from_here.reset();
	wish_was_sent = false;
	if (reset)
		breakOffReset();
}

void P_C_ResetPlayerDataResp(const Value&, Packet& packet)
{
	const Value& first = packet.read();
	if (!first.isNumber())
		return logerror("P_C_ResetPlayerDataResp without its value");
	if (!reset && accountWaitsForLevel())
	{
		wish_was_sent = false;
		return g_client.SetStatus(NET_CHECK_DATA); // a level has begun since, and the login waits for its end
	}
	if (first.whole() != ERROR_SUCCESS)
		return beginReset(first.whole());
	if (g_client.player)
		g_client.player->ResetDataEnd();
	if (reset)
		endReset();
	showReplacedData();
}
