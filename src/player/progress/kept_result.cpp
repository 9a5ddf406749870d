#include "player/progress/kept_result.h"

#include "core/log.h"
#include "core/write_ahead_log.h"
#include "phone/phone.h"
#include "phone/storage.h"
#include "player/client.h"
#include "player/player.h"
#include "player/progress/upload.h"
#include "player/storage/data_loop.h"

#include <utility>

namespace
{
constexpr const char* file_name = "LevelRecord.d";

std::string lastBookedAttempt()
{
	return LocalDB.GetBlobObj(joinedText("SELECT data FROM", booked_attempt_table, "WHERE ID = 1;"))
		.value["attempt"]
		.text();
}

// During a level the login may name another player, who waits for its end.
std::int64_t idOf(const PlayerAbstract& player)
{
	return g_client.playsForAnotherAccount() ? player.mPlayerBase.GetPlayerId() : g_client.GetPlayerId();
}

// Only a server names the player, and two servers may use one number. The device knows whose data it is, except
// before the first account.
bool isSomebodyElses(const Value& kept, const PlayerAbstract& player)
{
	const auto differs = [&kept](const char* name, std::int64_t now)
	{ return kept[name].whole() > 0 && now > 0 && kept[name].whole() != now; };
	return differs("playerId", idOf(player)) || differs("rows", g_client.getAccountId());
}

LevelResult resultIn(const Value& kept)
{
	LevelResult result{.level = kept["wayPoint"].whole(),
		.score = kept["PVEScore"].whole(),
		.moves = kept["costStep"].whole(),
		.moves_left = kept["lastStep"].whole(),
		.seconds = kept["costTime"].whole(),
		.time = kept["curTime"].whole()};
	for (const auto& [item, count] : kept["itemCost"].record())
		if (!item.empty() && item.size() < 18 && item.find_first_not_of("0123456789") == std::string::npos)
			result.items_used.emplace(std::stoll(item), count.whole());
	return result;
}
}

void KeptResult::keep(const LevelResult& result)
{
	if (attempt_.empty())
		attempt_ = newId();
	Pack_WriteDataSoon(file_name,
		Value::Record{{"wayPoint", result.level}, {"PVEScore", result.score}, {"itemCost", itemsUsed(result)},
			{"costStep", result.moves}, {"lastStep", result.moves_left}, {"costTime", result.seconds},
			{"curTime", result.time}, {"playerId", idOf(player_)}, {"rows", g_client.getAccountId()},
			{"attempt", attempt_}});
}

void KeptResult::book()
{
	attempt_.clear();
	const Value kept = Pack_ReadData(file_name).value_or(Value());
	if (kept.record().empty() || isSomebodyElses(kept, player_))
		return;
	const std::string attempt = kept["attempt"].text(std::to_string(kept["curTime"].whole())); // older: none
	if (attempt == lastBookedAttempt())
		return Pack_WriteDataSoon(file_name, Value::Record());
	if (wasBooked(attempt))
		return; // in this run, and not saved yet
	attempt_ = attempt;
	player_.mMapMgr.UploadPVE(resultIn(kept));
	attempt_.clear();
}

void KeptResult::noteBooked(std::int64_t upload)
{
	if (!attempt_.empty())
		booked_ = std::exchange(attempt_, {});
	is_over_ = true;
	upload_ = upload;
	player_.mMapMgr.UpdateToFile();
	dropWhenSafe(saveChangedUnits());
}

Saved KeptResult::saveBooked() const
{
	if (booked_.empty())
		return Saved::yes;
	return LocalDB.SaveBlobObj(
		joinedText("INSERT OR REPLACE INTO", booked_attempt_table, "(ID, data) VALUES(1, ?);"),
		Value::Record{{"attempt", booked_}});
}

void KeptResult::dropWhenSafe(bool saved)
{
	const bool server_has_it = upload_ > 0 && player_.mPacketCache.unit.min > upload_;
	if (!is_over_ || !(saved || server_has_it))
		return;
	is_over_ = false;
	upload_ = 0;
	if (!attempt_.empty())
		return;           // the file is the next attempt's by now
	LocalDB.log().sync(); // the disk gets the booking first
	Pack_WriteDataSoon(file_name, Value::Record());
}
