// Who the player is, and what the device tells of itself.
#include "rules/protocol/answers.h"
#include "rules/protocol/names.h"
#include "rules/protocol/result_codes.h"
#include "server/answers.h"
#include "server/operations/tables.h"

namespace
{
constexpr std::size_t longest_words = 400; // bytes: a hundred letters of any script
constexpr std::int64_t last_face = 6;

OperationResult setName(PlayerData& player, const Arguments& arguments)
{
	const std::string name = arguments.empty() ? "" : arguments[0].text();
	if (withoutBlankEnds(name).empty() || name.size() > longest_name || checkUtfBytes(name))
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

// Argument: the line on the player's card, which friends read.
OperationResult setWords(PlayerData& player, const Arguments& arguments)
{
	const std::string words = arguments.empty() ? "" : arguments[0].text();
	if (words.size() > longest_words || checkUtfBytes(words))
		return {ERROR_INDEX};
	player.basic.PersonalWords = words;
	return {};
}

OperationResult registerTime(PlayerData& player, const Arguments& arguments)
{
	if (player.basic.PlayerFlag & PF_ClientInfo)
		return {};
	player.account.RegistTime = wholeAt(arguments, 0);
	player.basic.PlayerFlag |= PF_ClientInfo;
	return {};
}

// Argument: the keys of the records that the device holds. Removals can be lost with the link, so the
// question stays open until a device holds nothing too much.
OperationResult compareHoldings(PlayerData& player, const Arguments& arguments)
{
	Value::List removals = unheldData(player, arguments.empty() ? Value() : arguments[0]);
	player.owes_holdings = !removals.empty();
	return {.more = std::move(removals)};
}

constexpr KnownOperation table[] = {
	{SYS_PLAYER, "SetPlayerName", setName},
	{SYS_PLAYER, "SetFaceImage", setFace},
	{SYS_BASIC, "changePersonalWords", setWords},
	{SYS_ACC, "regTime", registerTime},
	{SYS_BASIC, tell_holdings, compareHoldings},
	{SYS_BASIC, "UUIDChanges", noteOnly},
	{SYS_BASIC, "purchasefail", noteOnly},
};
}

OperationTable profileOperations()
{
	return table;
}
