#include "server/world.h"

#include "core/clock.h"
#include "rules/define.h"
#include "server/neighbours.h"

#include <numeric>
#include <utility>

Person personOf(const PlayerData& player)
{
	const std::int64_t id = player.profile.PlayerId;
	const std::string& name = player.profile.playerName;
	return {.id = id,
		.name = name.empty() ? "user" + std::to_string(id) : name,
		.face = std::max<std::int64_t>(player.profile.faceImage, 1),
		.vip = player.account.VipLevel,
		.highest = player.basic.highestLevel(),
		.stars = player.basic.StarCount,
		.words = player.basic.PersonalWords,
		.shown = player.shown};
}

World::World(const std::filesystem::path& database)
	: folder_(database.parent_path()), store_(database), notes_(store_.loadNotes())
{
}

void World::reopenStore()
{
	if (store_.reopen())
		notes_ = store_.loadNotes();
}

// --- looking ---

const PlayerData* World::look(std::int64_t id)
{
	if (asking && asking->profile.PlayerId == id)
		return asking;
	if (id <= first_player_id || isNeighbour(id))
		return nullptr;
	const auto drafted = draft.players.find(id - first_player_id);
	return drafted != draft.players.end() ? &drafted->second : player(id - first_player_id);
}

std::optional<Person> World::person(std::int64_t id)
{
	if (isNeighbour(id))
		return neighbour(id, wallSeconds());
	const PlayerData* real = look(id);
	return real ? std::optional(personOf(*real)) : std::nullopt;
}

std::vector<std::int64_t> World::everybody()
{
	std::vector<std::int64_t> ids(neighbour_count);
	std::iota(ids.begin(), ids.end(), first_neighbour);
	for (const std::int64_t account : store_.accounts())
		if (look(first_player_id + account))
			ids.push_back(first_player_id + account);
	if (asking && std::ranges::find(ids, asking->profile.PlayerId) == ids.end())
		ids.push_back(asking->profile.PlayerId);
	return ids;
}

std::int64_t World::levelScore(std::int64_t id, std::int64_t level)
{
	if (isNeighbour(id))
		return neighbourScore(id, level, wallSeconds());
	const PlayerData* real = look(id);
	if (!real || !real->levels.contains(level))
		return 0;
	const ReachedLevelRecord& reached = real->levels.at(level);
	return reached.honorPve > 0 ? reached.scorePve : 0;
}

// A player who has been away since that week still holds it as the present one.
ActivityRecord World::eventScore(std::int64_t id, std::int64_t level, std::int64_t week)
{
	if (isNeighbour(id))
		return neighbourEvent(id, level, week, wallSeconds());
	if (const PlayerData* real = look(id))
		for (const Records<ActivityRecord>* records : {&real->activities, &real->last_week})
			if (const auto found = records->find(level);
				found != records->end() && found->second.week == week)
				return found->second;
	return {.mapId = level, .week = week};
}

const Value& World::note(std::string_view subject) const
{
	return (draft.notes ? *draft.notes : notes_)[subject];
}

// --- changing ---

PlayerData* World::change(std::int64_t id)
{
	const PlayerData* present = look(id);
	if (!present)
		return nullptr;
	return present == asking ? asking
							 : &draft.players.try_emplace(id - first_player_id, *present).first->second;
}

void World::setNote(const std::string& subject, Value note)
{
	if (!draft.notes)
		draft.notes = notes_;
	draft.notes->asRecord().insert_or_assign(subject, std::move(note));
}

// --- keeping ---

PlayerData* World::player(std::int64_t account)
{
	if (const auto here = players_.find(account); here != players_.end())
		return &here->second;
	std::optional<PlayerData> stored = store_.load(account);
	return stored ? &addPlayer(account, std::move(*stored)) : nullptr;
}

PlayerData& World::addPlayer(std::int64_t account, PlayerData data)
{
	return players_.insert_or_assign(account, std::move(data)).first->second;
}

bool World::removePlayer(std::int64_t account)
{
	players_.erase(account);
	return store_.removeAccount(account);
}

void World::forgetPlayers()
{
	players_.clear();
}

std::optional<std::map<std::int64_t, PlayerData>> World::keep(std::int64_t account)
{
	Draft kept = std::exchange(draft, {});
	PlayerStore::Saving saving = {{account, &players_.at(account)}};
	for (const auto& [other, data] : kept.players)
		saving.emplace(other, &data);
	if (!store_.save(saving, kept.notes))
		return {};
	for (auto& [other, data] : kept.players)
		std::swap(players_.at(other), data);
	if (kept.notes)
		notes_ = std::move(*kept.notes);
	return std::move(kept.players);
}
