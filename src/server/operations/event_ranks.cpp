// The events' rankings, and last weekend's champion, who has a word for everybody and is given flowers.
#include "core/clock.h"
#include "rules/calendar.h"
#include "rules/cooldowns.h"
#include "rules/events/weekly_events.h"
#include "rules/protocol/names.h"
#include "rules/protocol/result_codes.h"
#include "rules/social.h"
#include "server/event_standings.h"
#include "server/neighbours.h"
#include "server/operations/tables.h"

#include <algorithm>

namespace
{
constexpr std::size_t longest_ranking = 100;

constexpr int this_week = 0;
constexpr int last_week = -1;

// --- The champion.
constexpr const char* champions_note = "champion"; // the world's: whose, of which week, words, flowers
constexpr double seconds_to_a_flower = 5400;       // from one of the neighbours

// Thanks for a flower: mostly coins, now and then gold.
const Reward usual_thanks = {.money = 300};
const Reward rare_thanks = {.gold = 3};
constexpr double share_of_rare_thanks = 0.2;
constexpr std::int64_t whim_of_thanks = COOL_EVENT_SENDFLOWER;

Value rowsOf(const Ranking& ranking, World& world)
{
	Value::List rows;
	for (const Standing& standing : ranking)
	{
		if (rows.size() == longest_ranking)
			break;
		const Person who = world.person(standing.id).value_or(Person());
		rows.push_back(Value::List{
			standing.id, standing.record, wallSeconds(), who.name, who.face, who.vip, standing.score});
	}
	return rows;
}

// By player: the star battle's stars; for the weekend coins, a place that nobody reads, and the score.
template <int weeks_later>
OperationResult rankFriends(PlayerData& player, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (!isWeeklyLevel(level))
		return {no_such_ranking};
	Value::Record entries;
	for (const Standing& each : friendsRanking(world, player, level, weekOf(wallSeconds()) + weeks_later))
		entries[std::to_string(each.id)] =
			level == weekday_level ? Value(each.record) : Value(Value::List{each.score, 0, each.record});
	return {.extra = entries, .success = activity_ranks_follow};
}

template <int weeks_later>
OperationResult rankEverybody(PlayerData&, const Arguments& arguments, World& world)
{
	const std::int64_t level = wholeAt(arguments, 0);
	if (!isWeeklyLevel(level))
		return {no_such_ranking};
	const Ranking ranking = riverRanking(world, level, weekOf(wallSeconds()) + weeks_later);
	return {.extra = rowsOf(ranking, world), .success = activity_ranks_follow};
}

// Only on the prize days: afterwards an open game goes on asking, but the next contest has no winners yet.
OperationResult rankLimitedEvent(PlayerData&, const Arguments& arguments, World& world)
{
	if (!isPrizeTime(world, wholeAt(arguments, 0), wallSeconds()))
		return {no_such_ranking};
	return {.extra = rowsOf(limitedRanking(world, wallSeconds()), world), .success = level_ranks_follow};
}

// --- the champion

struct Champion
{
	std::int64_t id = 0;
	std::int64_t week = 0;
	std::int64_t rivals = 0; // all who took part
	std::string words = {};
	std::int64_t flowers = 0; // from real players

	std::int64_t allFlowers() const
	{
		const auto in_office = static_cast<double>(wallSeconds() - weekBegins(week + 1));
		return flowers + static_cast<std::int64_t>(in_office / seconds_to_a_flower);
	}
};

// None until the last runs are in.
std::optional<Champion> championOf(World& world)
{
	const std::int64_t week = weekOf(wallSeconds()) + last_week;
	const Ranking ranking = riverRanking(world, weekend_level, week);
	if (ranking.empty() || isWeekBeingCounted(wallSeconds()))
		return {};
	Champion champion{.id = ranking.front().id, .week = week, .rivals = std::ssize(ranking)};
	const Value& note = world.note(champions_note);
	if (note["id"].whole() == champion.id && note["week"].whole() == week)
	{
		champion.words = note["words"].text();
		champion.flowers = note["flowers"].whole();
	}
	return champion;
}

void keep(const Champion& champion, World& world)
{
	world.setNote(champions_note,
		Value::Record{{"id", champion.id}, {"week", champion.week}, {"words", champion.words},
			{"flowers", champion.flowers}});
}

OperationResult tellChampion(PlayerData&, const Arguments&, World& world)
{
	const std::optional<Champion> champion = championOf(world);
	if (!champion)
		return {};
	const Person who = world.person(champion->id).value_or(Person());
	const Value::List list = {who.id, who.name, who.face, who.vip, champion->allFlowers(), champion->words,
		weekBegins(champion->week + 1), champion->rivals};
	return {
		0, Value::Record{{"champion", list}, {"championTimes", weekendsWon(world, who.id, champion->week)}}};
}

bool canBeShown(const std::string& words)
{
	const auto begins_a_letter = [](char byte) { return (static_cast<unsigned char>(byte) & 0xc0) != 0x80; };
	const auto letters = static_cast<std::size_t>(std::ranges::count_if(words, begins_a_letter));
	return letters > 0 && letters <= longest_champion_words && !checkUtfBytes(words) && safeCheck(words);
}

OperationResult takeWords(PlayerData& player, const Arguments& arguments, World& world)
{
	std::optional<Champion> champion = championOf(world);
	const std::string words = Value(arguments)[0].text();
	if (!champion || champion->id != player.profile.PlayerId || !canBeShown(words))
		return {ERROR_INDEX};
	champion->words = words;
	keep(*champion, world);
	return {};
}

// One a day, and none for oneself.
OperationResult takeFlower(PlayerData& player, const Arguments&, World& world)
{
	const std::int64_t now = wallSeconds();
	const std::int64_t giver = player.profile.PlayerId;
	if (isRunning(player.cooldowns, COOL_EVENT_SENDFLOWER, now))
		return {event_refusal::flower_given};
	std::optional<Champion> champion = championOf(world);
	if (!champion || champion->id == giver)
		return {ERROR_INDEX};
	++champion->flowers;
	keep(*champion, world);
	addCooldown(player, dailyCooldown(COOL_EVENT_SENDFLOWER, now));
	const bool is_lucky = stableRandom(giver, whim_of_thanks, midnightOf(now)) < share_of_rare_thanks;
	const Reward& thanks = is_lucky ? rare_thanks : usual_thanks;
	giveReward(player.basic, player.items, thanks, now);
	return {0,
		Value::Record{
			{"money", thanks.money}, {"gold", thanks.gold}, {"flowerCount", champion->allFlowers()}}};
}

constexpr KnownOperation table[] = {
	{SYS_SOCIAL, "getFriendActRank", rankFriends<this_week>},
	{SYS_SOCIAL, "getFriendLastActRank", rankFriends<last_week>},
	{SYS_SOCIAL, "getGlobleActRank", rankEverybody<this_week>},
	{SYS_SOCIAL, "getGlobleLastActRank", rankEverybody<last_week>},
	{SYS_SOCIAL, "getGlobleMapRankLimitActivity", rankLimitedEvent},
	{SYS_ACTIVITY, "GetChampionInfo", tellChampion},
	{SYS_ACTIVITY, "SendChampionWords", takeWords},
	{SYS_ACTIVITY, "SendChampionFlower", takeFlower},
};
}

OperationTable eventRankOperations()
{
	return table;
}
