#include "player/storage/queue.h"

#include "core/clock.h"
#include "core/steps.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/reconnect.h"
#include "player/link/requests.h"
#include "player/link/server_data.h"
#include "player/player.h"
#include "player/progress/lucky_claims.h"
#include "player/storage/data_loop.h"
#include "rules/protocol/answers.h"
#include "runtime/ui/following.h"

#include <algorithm>
#include <vector>

namespace
{
constexpr int server_disagrees = 2;

constexpr std::size_t place_of_count = 5; // in a whole list of records

bool isAbout(const Value& part, std::string_view operation)
{
	return part[1].whole() == cGetMessageCode(operation);
}

// A mark names the queued operation that the parts after it answer: see rules/protocol/answers.h.
bool isMark(const Value& part)
{
	return part[0].whole() == static_cast<int>(SYS_CACHE_PACKET) && isAbout(part, answer_to);
}
}

packetCacheMgr::packetCacheMgr(PlayerAbstract& owner) : NetAbstract(owner, "mPacketCache", SYS_CACHE_PACKET)
{
}

void packetCacheMgr::onRookieLogin()
{
	unit = QueueRecord();
	UpdateToFile();
}

bool packetCacheMgr::onLoaded()
{
	if (!NetAbstract::onLoaded())
		return false;
	resetReadSeq();
	return true;
}

void packetCacheMgr::readStream(Packet&)
{
	logerror("the queue is the device's own, and takes no changes from a server");
}

void packetCacheMgr::recievepacket(Value::List operation)
{
	const std::int64_t number = player.GetPacketID();
	if (number != unit.max + 1)
	{
		player.ResetData(ResetReason::number_out_of_step);
	}
	else
	{
		operation.insert(operation.begin(), number);
		unit.cache.insert_or_assign(number, std::move(operation));
		unit.max = number;
		UpdateToFile();
	}
}

std::optional<Value::List> packetCacheMgr::takeBatch()
{
	Value::List batch;
	std::int64_t next = std::max(unit.readpos, unit.min);
	for (; next <= unit.max && batch.size() < batch_size; ++next)
	{
		const auto operation = unit.cache.find(next);
		if (operation == unit.cache.end())
			return std::nullopt;
		batch.push_back(operation->second);
	}
	unit.readpos = next;
	unit.sent = std::max(unit.sent, next - 1);
	UpdateToFile();
	return batch;
}

bool packetCacheMgr::canBeSent() const
{
	const bool is_at_server = (g_client.IsInGame() && CheckNetConnected()) || guestIsJoining();
	return is_at_server && !resetIsWished() && unsendPacketCount() > 0;
}

// An operation that has gone out must never count as unsent, whenever the game is killed and wherever its
// folder is copied to. So the batches are taken and saved first.
void packetCacheMgr::sendBatches(std::int64_t most)
{
	std::vector<Value::List> batches;
	for (; most > 0 && canBeSent(); --most)
	{
		std::optional<Value::List> batch = takeBatch();
		if (!batch)
			return player.ResetData(ResetReason::gap_in_queue);
		if (!batch->empty())
			batches.push_back(std::move(*batch));
	}
	if (!batches.empty())
		saveChangedUnits();
	for (const Value::List& batch : batches)
	{
		Packet packet;
		packet.write(g_client.GetPlayerId());
		packet.write(true);
		for (const Value& operation : batch)
			packet.write(operation);
		player.sendServer(packet);
	}
}

void packetCacheMgr::sendPartPacket()
{
	sendBatches(1);
}

void packetCacheMgr::sendAll()
{
	sendBatches(unsendPacketCount());
}

void packetCacheMgr::sendSoon()
{
	after(0, appLifetime(),
		[]
		{
			if (g_client.player)
				g_client.player->mPacketCache.sendAll();
		});
}

void packetCacheMgr::takeAnswer(std::int64_t error, std::int64_t seq, Packet& packet)
{
	const std::int64_t oldest_unanswered = unit.min;
	const bool counts_along = serverCountsAlong(seq);
	const bool is_about_this_queue = counts_along && seq >= unit.min - 1;
	if (counts_along)
		vertifyOnePacket(error, seq);
	if (packet.atEnd() && serverDataIsAwaited())
		hearWhatCameFromHere(seq);

	Value::List parts;
	while (!packet.atEnd())
		parts.push_back(packet.read());
	const auto first_mark = std::ranges::find_if(parts, isMark);
	const bool is_outdated = is_about_this_queue && !serverDataIsAwaited() &&
		(allPacketCount() > 0 || unansweredLuckyClaims() > 0);
	takeUnmarked({parts.begin(), first_mark}, is_outdated);
	if (is_about_this_queue)
		takeMarked({first_mark, parts.end()}, oldest_unanswered);
	if (allPacketCount() == 0)
		applyWaitingAnswers();
}

// New amounts never overtake older ones that wait, and do not bring them in too early either. Nor do they
// undo an operation that was booked after the server had sent them. What follows them waits as well.
void packetCacheMgr::takeUnmarked(std::span<const Value> parts, bool is_outdated)
{
	bool waits = false;
	for (const Value& part : parts)
	{
		const bool has_amounts = isAbout(part, "JustUpdateData");
		if (has_amounts && allPacketCount() == 0)
			applyWaitingAnswers();
		waits = waits || (has_amounts && (is_outdated || !unit.answers.empty()));
		waits ? unit.answers.push_back(part) : apply(part);
	}
}

// An operation that was answered before is no news.
void packetCacheMgr::takeMarked(std::span<const Value> parts, std::int64_t oldest_unanswered)
{
	bool is_news = false;
	for (const Value& part : parts)
		if (isMark(part))
		{
			const std::int64_t number = part[3][0].whole();
			is_news = number == no_number || number >= oldest_unanswered;
			if (number == no_number)
				serverHasToldItsData();
		}
		else if (is_news)
			unit.answers.push_back(part);
}

void packetCacheMgr::apply(const Value& part)
{
	operationWasAnswered(part[1].whole());
	Packet packet(part.list());
	if (NetAbstract* concerned = player.GetSystem(packet.read().whole()))
	{
		const bool is_whole = isAbout(part, "init");
		if (is_whole && concerned->ObjType == SYS_COOLDOWN)
			forgetUnansweredLuckyPrizes();
		concerned->readStream(packet);
		if (is_whole && !concerned->keys().empty())
			wholeListHasCome(part[place_of_count].whole(), concerned->keys().size());
	}
	dataHasChanged();
}

// A refused operation is taken back in one go: the refund waits for the removal of what the operation has
// created. So the question for the holdings is answered first, and the rest waits for one more round.
void packetCacheMgr::applyWaitingAnswers()
{
	const auto is_claim = [](const Value& part) { return isAbout(part, "getActivityGift"); };
	if (std::ranges::count_if(unit.answers, is_claim) < unansweredLuckyClaims())
		return; // the prize is booked like an operation, and these amounts lack it
	const auto is_question = [](const Value& part) { return isAbout(part, ask_holdings); };
	const auto is_reply = [](const Value& part) { return isAbout(part, tell_holdings); };
	if (std::ranges::none_of(unit.answers, is_reply) && std::erase_if(unit.answers, is_question) > 0)
		return tellHoldings();
	for (const Value& part : std::exchange(unit.answers, {}))
		apply(part);
}

void packetCacheMgr::tellHoldings()
{
	if (!unit.cache.empty() &&
		Value(unit.cache.rbegin()->second)[2].whole() == cGetMessageCode(tell_holdings))
		return; // several were refused at once
	Value::List holdings;
	for (const NetAbstract* each : player.units())
		if (Value::List keys = each->keys(); !keys.empty() && each->ObjType != SYS_WECHAT_FRIEND)
			holdings.emplace_back(Value::List{static_cast<int>(each->ObjType), std::move(keys)});
	player.mBasicInfo.sendServerCache(tell_holdings, holdings);
	// The player may wait to hear of the refusal. A server that asks again and again waits for the data loop.
	if (const double last = std::exchange(told_holdings_, gameTime()); gameTime() >= last + 1)
		sendSoon();
}

void packetCacheMgr::vertifyOnePacket(std::int64_t error, std::int64_t seq)
{
	if (error != server_disagrees)
	{
		// A first login can bring a higher number, just before the server's data sets the count anew.
		dropUpTo(std::min(seq, unit.max));
	}
	else if (seq < unit.min - 1)
	{
		player.ResetData(ResetReason::server_is_behind);
	}
	else if (seq > unit.max)
	{
		player.ResetData(ResetReason::server_is_ahead);
	}
	else
	{
		dropUpTo(seq);
		unit.readpos = seq + 1; // all that follows goes out again
	}
	UpdateToFile();
}

void packetCacheMgr::sendAgain()
{
	if (unit.readpos == unit.min)
		return;
	unit.readpos = unit.min;
	UpdateToFile();
}

void packetCacheMgr::dropUpTo(std::int64_t seq)
{
	unit.cache.erase(unit.cache.begin(), unit.cache.upper_bound(seq));
	unit.min = std::max(unit.min, seq + 1);
}

void packetCacheMgr::ResetPacketCache(std::int64_t last_number)
{
	unit = {.min = last_number + 1, .max = last_number, .readpos = last_number + 1, .sent = last_number};
	setFilled();
	UpdateToFile();
}

// What was sent before the restart and never acknowledged goes out again. A queue with a gap is of no use.
void packetCacheMgr::resetReadSeq()
{
	unit.cache.erase(unit.cache.begin(), unit.cache.lower_bound(unit.min));
	const auto here = static_cast<std::int64_t>(unit.cache.size());
	if (allPacketCount() == 0)
		unit.cache.clear();
	else if (here == allPacketCount() && unit.cache.rbegin()->first == unit.max)
		unit.readpos = unit.min;
	else
		unit = QueueRecord();
	UpdateToFile();
}

Value packetCacheMgr::stored() const
{
	Value::Record cache;
	for (const auto& [number, operation] : unit.cache)
		cache.emplace(std::to_string(number), operation);
	return Value::Record{{"min", unit.min}, {"max", unit.max}, {"readpos", unit.readpos},
		{"cache", std::move(cache)}, {"answers", unit.answers}, {"sent", unit.sent}};
}

bool packetCacheMgr::takeStored(const Value& value)
{
	std::optional<QueueRecord> queue = QueueRecord::read(value);
	if (queue)
		unit = std::move(*queue);
	return queue.has_value();
}

std::optional<QueueRecord> QueueRecord::read(const Value& stored)
{
	if (!stored["min"].isWhole() || !stored["max"].isWhole() || !stored["readpos"].isWhole())
		return {};
	QueueRecord queue = {stored["min"].whole(), stored["max"].whole(), stored["readpos"].whole(), {},
		stored["answers"].list(), stored["sent"].whole(stored["max"].whole())};
	queue.sent = std::max(queue.sent, queue.min - 1); // not so in what earlier versions have stored
	for (const auto& [name, operation] : stored["cache"].record())
		queue.cache.emplace(operation[0].whole(), operation.list());
	return queue;
}
