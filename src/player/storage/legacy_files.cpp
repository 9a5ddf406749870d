#include "player/storage/legacy_files.h"

#include "core/log.h"
#include "core/pack.h"
#include "player/storage/local_db.h"
#include "rules/protocol/records.h"

#include <algorithm>
#include <array>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace
{
// By unit: the prefix, then the account id. An account is taken over up to its first missing file.
struct LegacyFile
{
	std::string_view prefix;
	SystemId system;
	bool one_record;
};
constexpr LegacyFile legacy_files[] = {{"accInfo-", SYS_ACC, true}, {"army-", SYS_ARMY, true},
	{"basic-", SYS_BASIC, true}, {"card-", SYS_CARD, false}, {"cooldown-", SYS_COOLDOWN, false},
	{"mail-", SYS_MAIL, false}, {"map-", SYS_MAP, false}, {"mission-", SYS_MISSION, false},
	{"package-", SYS_PACKAGE, false}, {"packet-", SYS_CACHE_PACKET, true}, {"playerBase-", SYS_PLAYER, true},
	{"socail-", SYS_SOCIAL, false}};

constexpr const char* old_slots_file = "dataConfig.conf";
constexpr std::array<std::string_view, 4> kept_files = {
	"BindUUIDFILE", "LevelRecord.d", "UUID2FILE", old_slots_file};

bool isKept(const std::string& name)
{
	return name.starts_with("local.data") || // SQLite's own files lie beside the database
		std::find(kept_files.begin(), kept_files.end(), name) != kept_files.end();
}

bool isLegacyFile(const std::string& name)
{
	return std::any_of(std::begin(legacy_files), std::end(legacy_files),
		[&name](const LegacyFile& file) { return name.starts_with(file.prefix); });
}

std::vector<std::int64_t> accountsIn(const std::vector<std::string>& names)
{
	constexpr std::string_view mark = "basic-";
	constexpr std::size_t most_digits = 18;
	std::vector<std::int64_t> accounts;
	for (const std::string& name : names)
		for (std::size_t at = name.find(mark); at != std::string::npos; at = name.find(mark, at + 1))
		{
			const std::size_t start = at + mark.size();
			const std::size_t end = std::min(name.find_first_not_of("0123456789", start), name.size());
			if (end > start && end - start <= most_digits)
				accounts.push_back(std::stoll(name.substr(start, end - start)));
		}
	return accounts;
}

struct LegacyRow
{
	std::string file;
	SystemId system;
	Value value;
};

std::vector<LegacyRow> readLegacyRows(std::int64_t account)
{
	std::vector<LegacyRow> rows;
	for (const LegacyFile& file : legacy_files)
	{
		const std::string name = std::string(file.prefix) + std::to_string(account);
		const std::string bytes = LocalReadData(name).bytes;
		if (bytes.empty())
		{
			dlog("an older version's data ends before", name);
			break;
		}
		const std::optional<Value> value = autoUnpack(bytes);
		if (value && (file.one_record ? value->isRecord() : value->isList()))
			rows.push_back({name, file.system, *value});
	}
	return rows;
}

// The two files of the count and the queue were written one after the other. Without a queue that ends with
// the player's last operation the player could not be loaded, so an empty one takes its place.
void matchQueue(std::vector<LegacyRow>& rows)
{
	const auto rowOf = [&rows](SystemId system)
	{
		return std::find_if(
			rows.begin(), rows.end(), [system](const auto& row) { return row.system == system; });
	};
	const auto basic = rowOf(SYS_BASIC);
	const auto queue = rowOf(SYS_CACHE_PACKET);
	if (basic == rows.end())
		return;
	const std::int64_t last = basic->value["PacketId"].whole();
	if (queue != rows.end() && queue->value["max"].whole() == last)
		return;
	const Value empty =
		Value::Record{{"min", last + 1}, {"max", last}, {"readpos", last + 1}, {"cache", Value::Record()}};
	if (queue != rows.end())
		rows.erase(queue);
	rows.push_back({"", SYS_CACHE_PACKET, empty});
}

bool storeLegacyRows(std::int64_t account, const std::vector<LegacyRow>& rows)
{
	return LocalDB.inTransaction(
		[&]
		{
			return std::all_of(rows.begin(), rows.end(),
				[account](const LegacyRow& row)
				{
					const std::string sql = "INSERT OR REPLACE INTO " +
						tableOf(static_cast<int>(row.system)) + " (ID, data) VALUES(" +
						std::to_string(account) + ", ?);";
					return LocalDB.SaveBlobObj(sql, row.value) == Saved::yes;
				});
		});
}

void importOldSlots()
{
	const std::optional<Value> slots = Pack_ReadData(old_slots_file);
	if (slots && slots->isRecord() &&
		LocalDB.SaveBlobObj("INSERT OR REPLACE INTO ACC_CONF(ID, data) VALUES(1, ?);", *slots) == Saved::yes)
		removeLocalFile(old_slots_file);
}
}

void ImportLegacyData()
{
	importOldSlots();
	const std::vector<std::string> names = localFileNames();
	std::set<std::string> stored;
	std::set<std::string> stay; // until they can be stored
	for (const std::int64_t account : accountsIn(names))
	{
		std::vector<LegacyRow> rows = readLegacyRows(account);
		matchQueue(rows);
		const bool done = storeLegacyRows(account, rows);
		for (const LegacyRow& row : rows)
			if (done)
				stored.insert(row.file);
		if (!done)
			for (const LegacyFile& file : legacy_files)
				stay.insert(std::string(file.prefix) + std::to_string(account));
	}
	for (const std::string& name : names)
	{
		if (isKept(name) || stay.contains(name))
			continue;
		if (isLegacyFile(name) && !stored.contains(name))
			putLocalFileAside(name);
		else
			removeLocalFile(name);
	}
}
