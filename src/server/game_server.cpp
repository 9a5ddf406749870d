#include "server/game_server.h"

#include "core/clock.h"
#include "core/log.h"
#include "rules/define.h"
#include "rules/levels/merged_levels.h"
#include "rules/protocol/answers.h"
#include "rules/protocol/login_check.h"
#include "rules/protocol/login_record.h"
#include "rules/protocol/message_code.h"
#include "rules/protocol/result_codes.h"
#include "server/answers.h"
#include "server/documents.h"
#include "server/operations/cards.h"
#include "server/problem_reports.h"
#include "server/profiles.h"

#include <sodium.h>

#include <algorithm>

namespace
{
constexpr std::int64_t only_gate = 1;
constexpr std::size_t longest_id = 64;   // characters that name a device or a social identity
constexpr int queue_disagrees = 2;       // the answer to an operation whose number does not follow
constexpr int values_before_profile = 3; // in a world login: token, player, channel
constexpr std::size_t head_of_batch = 3; // values: the code, the player, whether the operations are numbered
constexpr int cannot_keep = 1;
constexpr std::size_t verdicts_kept = 100; // far more than can be on their way when a link breaks

// More than any game sends.
constexpr std::size_t longest_login = 4 * 1024; // bytes
constexpr std::size_t longest_request = 48 * 1024;
constexpr std::size_t most_values = 6000; // in one request
constexpr int most_login_steps = 6;       // over one connection

// Whose progress counts, for a social account on a device with guest progress.
constexpr int bind_ask = 1;
constexpr int bind_settled = 2;

// Questions about other players, and what is done with friends and mail, are never queued. In a queue their
// long answers would be kept, to be told again.
bool isOnlyAsked(const Operation& operation)
{
	const auto system = static_cast<SystemId>(operation.system);
	return system == SYS_SOCIAL || system == SYS_MAIL;
}

bool isId(const std::string& id)
{
	return !id.empty() && id.size() <= longest_id;
}

std::size_t countValues(const Value::List& values)
{
	std::size_t count = values.size();
	for (const Value& value : values)
	{
		count += countValues(value.list());
		for (const auto& [name, member] : value.record())
			count += countValues({member});
	}
	return count;
}

void append(Value::List& parts, const Value::List& more)
{
	parts.insert(parts.end(), more.begin(), more.end());
}

// For a game that may have missed answers: the first verdicts from this number on, and where they and the
// direct operations between them have led.
Value::List answersAgain(const PlayerData& data, std::int64_t first)
{
	Value::List parts;
	for (auto told = data.verdicts.lower_bound(first); told != data.verdicts.end(); ++told)
		append(parts, {markOf(told->first), told->second});
	parts.push_back(markOf(no_number));
	append(parts, presentData(data));
	if (data.owes_holdings)
		parts.push_back(questionForHoldings());
	return parts;
}
}

constexpr GameServer::Message GameServer::messages[] = {
	{"C_A_HandleClientLoginRequest", &GameServer::accountLogin, false},
	{"C_G_HandleClientLoginGate", &GameServer::gateLogin, false},
	{"C_G_HandleClientReconnectGate", &GameServer::gateReconnect, false},
	{"C_W_HandleClientLoginPlayer", &GameServer::worldLogin, false},
	{"C_P_RequestPlayerData", &GameServer::playerData, true},
	{"C_P_HandlePlayerInfoEventRequest", &GameServer::operations, true},
	{"C_P_ResetPlayerData", &GameServer::resetData, true},
	{"C_P_ResetPlayerDataEnd", &GameServer::noteOnly, true},
	{"C_P_CheckServerTime", &GameServer::serverTime, true},
	{"C_W_HandleClientMergerWeChat", &GameServer::mergeLevels, true},
	{"C_P_HandleClientGetSelfWeChatInfo", &GameServer::tellOwnProfile, true},
	{"C_P_HandleClientGetFriendWeChatInfo", &GameServer::tellWholeProfiles, true},
	{"C_P_HandleClientGetOtherWeChatSimpleInfo", &GameServer::tellSimpleProfiles, true},
	{"C_P_HandleClientIDFAClickRecord", &GameServer::noteOnly, true},
	{"C_P_Sqlite3ErrorSendServer", &GameServer::noteOnly, true},
	{"C_P_FlushErrorSendServer", &GameServer::noteOnly, true},
	{"C_W_CARD_GET", &GameServer::heroRequest, true},
	{"C_W_CARD_STUNT_LEVEL_UP", &GameServer::heroRequest, true},
	{"C_W_CARD_HPMAX_LEVEL_UP", &GameServer::heroRequest, true},
	{"C_W_SET_CARD", &GameServer::heroRequest, true},
	{"C_W_EQUIP_ITEM", &GameServer::heroRequest, true},
};

GameServer::GameServer(ServerSetup setup) : setup_(std::move(setup)), world_(setup_.database)
{
	if (sodium_init() < 0)
		force_print("the server has no source of chance and logs nobody in");
}

// --- connections ---

int GameServer::connected(ServerEnd end)
{
	connections_[++last_connection_] = {std::move(end)};
	return last_connection_;
}

void GameServer::disconnected(int number)
{
	connections_.erase(number);
	for (auto& [account, session] : sessions_)
		if (session.connection == number)
			session.connection = 0;
}

// The first byte tells the two languages apart: that of a frame is 0.
void GameServer::take(int number, std::string_view bytes)
{
	const auto found = connections_.find(number);
	if (found == connections_.end() || bytes.empty())
		return;
	Connection& connection = found->second;
	if (!std::exchange(connection.has_spoken, true))
		connection.speaks_web = bytes[0] == question_begins[0] || bytes[0] == report_begins[0];
	if (connection.speaks_web)
		connection.web_request += bytes;
	else
		connection.reader.take(bytes);
}

bool GameServer::serveNext(int number)
{
	const auto found = connections_.find(number);
	if (found == connections_.end())
		return false;
	Connection& connection = found->second;
	if (connection.speaks_web)
		return serveWebRequest(number);
	std::optional<Frame> frame = connection.unfinished
		? std::exchange(connection.unfinished, {})
		: connection.reader.next(connection.account ? longest_request : longest_login);
	if (frame)
		handle(number, std::move(*frame));
	else if (connection.reader.isBroken())
		refuseConnection(number, "what came is no message");
	return frame.has_value();
}

void GameServer::received(int number, std::string_view bytes)
{
	take(number, bytes);
	while (serveNext(number))
		;
}

GameServer::Standing GameServer::standingOf(int number) const
{
	const auto found = connections_.find(number);
	if (found == connections_.end())
		return Standing::stranger;
	if (found->second.has_logged_in)
		return Standing::logged_in;
	return found->second.web_request.empty() ? Standing::stranger : Standing::asking;
}

bool GameServer::serveWebRequest(int number)
{
	Connection& connection = connections_.at(number);
	const std::string& request = connection.web_request;
	const std::filesystem::path folder = setup_.database.parent_path();
	std::optional<std::string> answer;
	if (request.starts_with(report_begins) && connection.end.is_local)
		answer = answerReport(request, folder);
	else if (request.starts_with(report_begins))
		refuseConnection(number, "reports are taken only from this machine");
	else if (request.size() > longest_question)
		refuseConnection(number, "its question has no end");
	else if (request.starts_with(question_begins) && request.find("\r\n\r\n") != std::string::npos)
		answer = answerQuestion(request, folder);
	else if (request.size() >= report_begins.size() && !request.starts_with(question_begins))
		refuseConnection(number, "what came is no message");
	if (!answer)
		return false;
	connection.web_request.clear();
	connection.end.send(*answer);
	return true;
}

void GameServer::complain(const std::string& line)
{
	if (complaints_.insert(line).second)
		force_print(line);
}

void GameServer::refuseConnection(int number, std::string_view why)
{
	complain(joinedText("the server closes a connection:", why));
	const auto close = connections_.at(number).end.close;
	disconnected(number);
	close();
}

void GameServer::handle(int number, Frame frame)
{
	if (countValues(frame.values) > most_values)
		return refuseConnection(number, "its message is longer than a game's");
	Request request{
		connections_.at(number), number, frame.header[2].whole(), Packet(std::move(frame.values))};
	const std::int64_t code = request.packet.read().whole();
	const auto message = std::find_if(std::begin(messages), std::end(messages),
		[code](const Message& known) { return cGetMessageCode(known.name) == code; });
	if (message == std::end(messages))
		return refuseConnection(number, "its message is unknown");
	if (!message->in_world && ++request.connection.login_steps > most_login_steps)
		return refuseConnection(number, "it logs in again and again");
	if (message->in_world && !isInWorld(request))
		return refuseConnection(number, "who asks is not logged in"); // and may log in anew
	if (message->in_world && request.account != request.connection.account)
		return refuseConnection(number, "it asks in the name of another account");
	(this->*message->handler)(request);
}

bool GameServer::isInWorld(const Request& request) const
{
	const auto session = sessions_.find(request.connection.account);
	return session != sessions_.end() && session->second.connection == request.number &&
		session->second.in_world;
}

void GameServer::send(const Connection& connection, std::string_view name, Value::List values, Value header)
{
	values.insert(values.begin(), cGetMessageCode(name));
	const std::string bytes = packFrame({std::move(header), std::move(values)});
	if (bytes.empty())
		return complain(joinedText("the server's answer is too long:", name));
	connection.end.send(bytes);
}

// --- players ---

PlayerData* GameServer::player(std::int64_t account)
{
	return world_.player(account);
}

std::int64_t GameServer::openSession(std::int64_t account)
{
	Session& session = sessions_[account];
	if (const auto other = connections_.find(session.connection); other != connections_.end())
		other->second.account = 0;
	session = {};
	while (session.uid <= 0)
	{
		randombytes_buf(&session.uid, sizeof(session.uid));
		session.uid &= 0x7fffffffffffffff;
	}
	return session.uid;
}

GameServer::Session* GameServer::admitted(const Request& request)
{
	const auto session = sessions_.find(request.account);
	Packet packet = request.packet;
	return session != sessions_.end() && session->second.uid == packet.read().whole() ? &session->second
																					  : nullptr;
}

void GameServer::admit(Request& request, Session& session)
{
	session.connection = request.number;
	request.connection.account = request.account;
	request.connection.has_logged_in = true;
}

// --- the login ---

void GameServer::accountLogin(Request& request)
{
	const LoginRecord login = unpackUnit<LoginRecord>(request.packet);
	const auto refuse = [&](int error)
	{ send(request.connection, "A_C_ClientLoginResp", {error, 0, 0, 0, 0, 0}); };
	if (const int code = refusal(cGetMessageCode("C_A_HandleClientLoginRequest")))
		return refuse(code);
	const bool is_social = isSocial(login.type);
	const bool is_ours = isId(login.device) && isId(login.kept_device) &&
		login.device_check == loginCheckValue(login.device, setup_.secret_word) &&
		login.kept_check == loginCheckValue(login.kept_device, setup_.secret_word);
	if (!is_ours || (is_social ? !isId(login.social) : login.type != LOGIN_TYPE_GUEST))
		return refuse(LOGIN_ACCOUNT_NOT_EXIST);
	request.connection.has_logged_in = true;

	const std::string this_device = digestOf(login.kept_device);
	const Identity identity = is_social ? Identity{static_cast<int>(login.type), login.social} : Identity();
	const std::int64_t account = openAccount(identity, login.kept_device, login.version);
	PlayerData* data = account > 0 ? player(account) : nullptr;
	if (!data)
		return refuse(cannot_keep);

	if (is_social && data->device != this_device)
	{
		if (login.takes_over != 1)
			return refuse(ERROR_LOGIN_VERIFY_WECHAT_BIND);
		const Session& other = sessions_[account];
		if (const auto there = connections_.find(other.connection); there != connections_.end())
			send(there->second, "G_C_HandleClientKickWeChatResp", {});
		data->device = this_device;
		keep(account);
	}
	last_account_ = account;
	const bool guest_has_played = is_social && accountOf(Identity(), login.kept_device) > 0;
	const std::int64_t bind = guest_has_played && !data->merge_asked ? bind_ask : bind_settled;
	const std::string& reached_at = request.connection.end.own_address;
	const std::string& gate = reached_at.empty() ? setup_.gate_host : reached_at;
	send(request.connection, "A_C_ClientLoginResp",
		{0, openSession(account), account, data->profile.PlayerId, data->untouched ? 1 : 0, 0, only_gate, 1,
			only_gate, gate, setup_.gate_port, wallSeconds(), bind});
}

void GameServer::gateLogin(Request& request)
{
	int result = refusal(cGetMessageCode("C_G_HandleClientLoginGate"));
	Session* session = admitted(request);
	if (result == 0 && !session)
		result = LOGIN_GATE_UID_NOT_MATCH;
	if (result == 0)
		admit(request, *session);
	send(request.connection, "G_C_LoginGateResp", {result});
}

void GameServer::gateReconnect(Request& request)
{
	int result = refusal(cGetMessageCode("C_G_HandleClientReconnectGate"));
	Session* session = admitted(request);
	if (result == 0 && (!session || !session->in_world))
		result = LOGIN_GATE_UID_NOT_MATCH;
	if (result == 0)
		admit(request, *session);
	send(request.connection, "G_C_HandleClientReconnectGateResp", {}, result);
	if (result == 0)
		tellOnceMore(request);
}

void GameServer::worldLogin(Request& request)
{
	int result = refusal(cGetMessageCode("C_W_HandleClientLoginPlayer"));
	Session* session = admitted(request);
	PlayerData* data = request.connection.account == request.account ? player(request.account) : nullptr;
	if (result == 0 && (!session || !data))
		result = LOGIN_PLAYER_NOT_EXIST;
	if (result != 0)
		return send(request.connection, "W_C_PlayerLoginResp", {result});
	session->in_world = true;
	data->account.LastLoginTime = data->account.LoginTime;
	data->account.LoginTime = wallSeconds();
	for (int passed = 0; passed < values_before_profile; ++passed)
		request.packet.read();
	takeSocialProfile(*data, request.packet);
	keep(request.account);
	send(request.connection, "W_C_PlayerLoginResp", {0, data->profile.PlayerId});
}

// --- the world ---

void GameServer::sendParts(const Request& request, int error, Value::List parts)
{
	parts.insert(parts.begin(), {error, player(request.account)->basic.PacketId});
	send(request.connection, "P_C_HandlePlayerInfoEventResp", std::move(parts));
}

// First the device hears which of its own operations have come: while it was away, another device may have
// raised the count. It queues its later operations again behind this data.
void GameServer::sendAllData(const Request& request)
{
	const PlayerData& data = *player(request.account);
	send(request.connection, "P_C_HandlePlayerInfoEventResp", {0, data.takenFromDevice()});
	sendParts(request, 0, wholeData(data));
}

// Over a new link, to a game that plays on with what it holds.
void GameServer::tellOnceMore(const Request& request)
{
	if (const PlayerData* data = player(request.account); data && !data->untouched)
		sendParts(request, 0, answersAgain(*data, 1));
	tell(request.account, friendsAndMail(*player(request.account)));
}

void GameServer::playerData(Request& request)
{
	PlayerData& data = *player(request.account);
	bringUpToDate(request.account);
	sessions_.at(request.account).has_data = true;
	request.packet.read();
	if (request.packet.read().boolean())
	{
		data.untouched = false;
		keep(request.account);
		sendAllData(request);
	}
	else
		tellOnceMore(request);
	const std::int64_t newest = newestVersion(setup_.database.parent_path());
	const Value::List login_info = {static_cast<int>(SYS_ACC), cGetMessageCode("regLoginInfo"), 0,
		Value::List{newest, newest, open_services}, true, 0};
	send(request.connection, "P_C_HandlePlayerInfoEventResp", {0, data.basic.PacketId, login_info});
	send(request.connection, "P_C_RequestPlayerDataResp", {});
}

void GameServer::operations(Request& request)
{
	if (request.packet.dataTab.size() > head_of_batch + batch_size)
		return refuseConnection(request.number, "its batch is longer than a game's");
	bringUpToDate(request.account);
	request.packet.read(); // the player's id; the connection has told it
	if (request.packet.read().boolean())
		queuedOperations(request);
	else
		directOperation(request, Operation::read(request.packet.read().list()));
}

OperationResult GameServer::decide(const Operation& operation, PlayerData& data)
{
	const int wished = refusal(operation.code);
	return wished != 0 ? OperationResult{wished} : carryOut(operation, data, world_);
}

void GameServer::directOperation(Request& request, const std::optional<Operation>& operation)
{
	if (!operation)
		return refuseConnection(request.number, "its operation cannot be read");
	PlayerData& data = *player(request.account);
	const PlayerData before = data;
	OperationResult result = decide(*operation, data);
	if (hasChanged(before, data))
	{
		data.untouched = false;
		noteLosses(before, data);
		if (!keep(request.account))
		{
			data = before;
			result = {cannot_keep};
		}
	}
	sendParts(request, 0, answerTo(*operation, result, before, data));
}

// The game has carried the operation out already. A "no" takes it back there, and nothing else with it.
Value::List GameServer::takeNumbered(PlayerData& data, std::int64_t number, const Operation& operation)
{
	data.countOperation(number);
	data.untouched = false;
	const PlayerData before = data;
	const OperationResult result =
		isOnlyAsked(operation) ? OperationResult{ERROR_INDEX} : decide(operation, data);
	const bool refused = result.error != 0;
	data.verdicts[number] = verdictOn(operation, result);

	Value::List parts = {markOf(number)};
	append(parts, refused ? presentData(data) : changedData(before, data));
	append(parts, result.more);
	parts.push_back(data.verdicts[number]);
	if (refused)
	{
		data.owes_holdings = true;
		parts.push_back(questionForHoldings());
	}
	if (data.verdicts.size() > verdicts_kept)
		data.verdicts.erase(data.verdicts.begin());
	return parts;
}

// Each is carried out once, in the order of their numbers. One that came before gets its first answer again.
void GameServer::queuedOperations(Request& request)
{
	PlayerData& data = *player(request.account);
	const PlayerData before = data;
	Value::List parts;
	bool follows = true;
	while (follows && !request.packet.atEnd() && (parts.empty() || hasTime()))
	{
		const Value::List entry = request.packet.read().list();
		const std::int64_t number = entry.empty() ? 0 : entry[0].whole();
		if (number > 0 && number <= data.basic.PacketId)
		{
			if (parts.empty())
				parts = answersAgain(data, number);
			continue;
		}
		const std::optional<Operation> operation = number == data.basic.PacketId + 1
			? Operation::read({entry.begin() + 1, entry.end()})
			: std::nullopt;
		follows = operation.has_value();
		if (follows)
			append(parts, takeNumbered(data, number, *operation));
	}
	if (!keep(request.account))
	{
		data = before; // not taken: it comes again
		return refuseConnection(request.number, "the player's data cannot be kept");
	}
	if (follows && !request.packet.atEnd())
		request.connection.unfinished = restOf(request);
	sendParts(request, follows ? 0 : queue_disagrees, std::move(parts));
}

// Operations that the server has had no time for yet, as a message of their own.
Frame GameServer::restOf(Request& request)
{
	const Value::List& values = request.packet.dataTab;
	Value::List rest(values.begin(), values.begin() + head_of_batch);
	while (!request.packet.atEnd())
		rest.push_back(request.packet.read());
	return {Value::List{0, 0, request.account}, std::move(rest)};
}

void GameServer::resetData(Request& request)
{
	PlayerData& data = *player(request.account);
	if (std::exchange(data.untouched, false))
		keep(request.account);
	send(request.connection, "P_C_ResetPlayerDataResp", {data.basic.MaxMap});
	sendAllData(request);
	send(request.connection, "P_C_ResetPlayerDataResp", {ERROR_SUCCESS});
}

void GameServer::mergeLevels(Request& request)
{
	constexpr std::size_t values_of_level = 5;
	PlayerData& data = *player(request.account);
	const Value::List& values = request.packet.dataTab; // the code, the player, two ids, whether to merge
	const bool merge = values.size() > 4 && values[4].whole() == 1;
	Records<ReachedLevelRecord> guest;
	for (std::size_t place = 6; merge && place + values_of_level <= values.size(); place += values_of_level)
	{
		Packet level(Value::List(values.begin() + static_cast<std::ptrdiff_t>(place),
			values.begin() + static_cast<std::ptrdiff_t>(place + values_of_level)));
		const ReachedLevelRecord record = unpackUnit<ReachedLevelRecord>(level);
		guest[record.mapId] = record;
	}
	if (merge)
		takeOverLevels(data.basic, data.levels, guest, highestLevel(guest));
	data.merge_asked = true;
	data.untouched = false;
	const int error = keep(request.account) ? 0 : cannot_keep;
	send(request.connection, "C_W_HandleClientMergerWeChatResp", {error, merge ? 1 : 0});
}

void GameServer::serverTime(Request& request)
{
	send(request.connection, "C_P_CheckServerTimeBack", {wallSeconds()});
}

void GameServer::noteOnly(Request&) {}

void GameServer::heroRequest(Request& request)
{
	bringUpToDate(request.account);
	directOperation(request, operationOfHeroMessage(request.packet.dataTab));
}

// --- for tests ---

void GameServer::refuseNext(const std::string& name, int code)
{
	refusals_[cGetMessageCode(name)] = code;
}

int GameServer::refusal(std::int64_t code)
{
	const auto wish = refusals_.extract(code);
	return wish ? wish.mapped() : 0;
}

std::optional<PlayerData> GameServer::lastPlayer()
{
	return world_.store().load(last_account_);
}

void GameServer::changeLastPlayer(const std::function<void(PlayerData&)>& change)
{
	PlayerData* data = player(last_account_);
	if (!data)
		return;
	const PlayerData before = *data;
	change(*data);
	data->untouched = false;
	keep(last_account_);
	const int number = sessions_[last_account_].connection;
	if (const auto connection = connections_.find(number); connection != connections_.end())
		sendParts({connection->second, number, last_account_, {}}, 0, newsOf(before, *data));
}

void GameServer::forgetSessions()
{
	sessions_.clear();
	world_.forgetPlayers();
}
