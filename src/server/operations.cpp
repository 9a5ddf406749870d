#include "server/operations.h"

#include "rules/message_code.h"
#include "rules/names.h"
#include "rules/result_codes.h"

#include <map>

namespace
{
using Arguments = Value::List;

constexpr std::size_t longest_name = 32; // bytes
constexpr std::int64_t last_face = 6;

std::int64_t wholeAt(const Arguments& arguments, std::size_t place)
{
	return place < arguments.size() ? arguments[place].whole() : 0;
}

OperationResult setName(PlayerData& player, const Arguments& arguments)
{
	const std::string name = arguments.empty() ? "" : arguments[0].text();
	if (name.empty() || name.size() > longest_name || checkUtfBytes(name))
		return {ERROR_INDEX};
	player.profile.playerName = name;
	return {};
}

OperationResult setFace(PlayerData& player, const Arguments& arguments)
{
	const std::int64_t face = wholeAt(arguments, 0);
	if (face < 1 || face > last_face)
		return {ERROR_INDEX};
	player.profile.faceImage = face;
	return {};
}

OperationResult registerTime(PlayerData& player, const Arguments& arguments)
{
	if (player.account.RegistTime == 0)
		player.account.RegistTime = wholeAt(arguments, 0);
	return {};
}

OperationResult noteOnly(PlayerData&, const Arguments&)
{
	return {};
}

struct Known
{
	SystemId system;
	std::string_view name;
	OperationResult (*carry_out)(PlayerData& player, const Arguments& arguments);
};

constexpr Known known_operations[] = {
	{SYS_PLAYER, "SetPlayerName", setName},
	{SYS_PLAYER, "SetFaceImage", setFace},
	{SYS_ACC, "regTime", registerTime},
	{SYS_BASIC, "UUIDChanges", noteOnly},
};
}

std::optional<Operation> Operation::read(const Value::List& frame)
{
	constexpr std::size_t head = 3;
	if (frame.size() < head || frame[2].whole(-1) != static_cast<std::int64_t>(frame.size() - head))
		return {};
	return Operation{frame[0].whole(), frame[1].whole(), {frame.begin() + head, frame.end()}};
}

std::optional<OperationResult> carryOut(const Operation& operation, PlayerData& player)
{
	for (const Known& known : known_operations)
	{
		if (static_cast<int>(known.system) != operation.system ||
			cGetMessageCode(known.name) != operation.code)
			continue;
		const PlayerData before = player;
		const OperationResult result = known.carry_out(player, operation.arguments);
		if (result.error != 0)
			player = before;
		return result;
	}
	return {};
}
