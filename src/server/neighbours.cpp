#include "server/neighbours.h"

#include "rules/calendar.h"
#include "rules/define.h"
#include "rules/events/activities.h"
#include "rules/events/weekly_events.h"
#include "rules/levels/trial_wins.h"

#include <array>
#include <cmath>
#include <ctime>
#include <map>

namespace
{
constexpr std::int64_t hour = 3600;
constexpr std::int64_t day = ONE_DAY_SEC;
constexpr std::int64_t first_monday = 4 * day; // 5 January 1970

constexpr std::int64_t garden_opens = 1'767'225'600; // 1 January 2026
constexpr double head_start = 0.35;                  // of the way that each will ever go
constexpr double longest_head_start = 0.95; // the keenest were here long before, and no stretch is lonely
constexpr double days_to_half = 300;        // of the rest of it
constexpr int shortest_way = 6;             // levels
constexpr double fewest_tries = 0.7, most_tries = 2.7; // the best of so many wins at a level counts
// Veterans hurried through the first levels, and replay the last ones most. So a place among the best fifty
// is about as hard to win where few travellers have been as where all have.
constexpr double veterans_first_effort = 0.2, veterans_last_effort = 1.7; // times the usual tries
constexpr int veterans_keenest_from = 1200;
constexpr int faces = 6;
constexpr std::size_t pictures = 6; // in assets/documents/faces
constexpr double share_with_picture = 0.2;

constexpr std::int64_t early_birds = 12; // the first few play the moment an event opens
constexpr int early_birds_way = 90;      // levels, at least: every event is open to them from the start
constexpr double share_in_events = 0.8;  // of all others who may, in any week
constexpr int most_runs_a_day = 3;

// An event as the neighbours play it: the level it opens at, its days from Monday on, and a good run.
struct EventPace
{
	int opens_at;
	int first_day;
	int last_day;
	double score;
	double collected;
};
constexpr EventPace weekday_pace = {star_battle_opens_at, 1, 6, 28'000, 42};
constexpr EventPace weekend_pace = {monster_road_opens_at, 5, 6, 300'000, 100};

enum Subject
{
	keenness = 1,
	skill,
	looks,
	membership,
	motto,
	level_tries,
	level_score,
	joins_event,
	plays_run,
	run_hour,
	run_luck,
	shows_picture,
};

// Aunt, uncle, elder, younger, young aunt, grandma, grandpa, teacher, doctor, little one...
constexpr std::array titles = {"ป้า", "ลุง", "พี่", "น้อง", "น้า", "ยาย", "ปู่", "ครู", "หมอ", "หนู"};
// ...and the flowers, fruits and creatures of the garden.
constexpr std::array nicknames = {"บัว", "มะลิ", "ส้มโอ", "ข้าวปุ้น", "ใบเตย", "มะนาว", "กล้วยไม้", "ทับทิม", "ชบา",
	"ขนุน", "ลำไย", "ตะวัน", "สายฝน", "น้ำผึ้ง", "ต้นไผ่", "ปลาทู", "มังคุด", "พิกุล", "พุดตาน", "กระถิน", "แตงโม",
	"นกเอี้ยง", "กุ้งเต้น", "มะขาม", "ดาวเรือง", "ลูกตาล", "ข้าวตู", "บานชื่น", "ฟักทอง", "หิ่งห้อย"};
// The veterans are named after the boats and fish of the lower river.
constexpr std::array veteran_nicknames = {
	"สำเภา", "ใบเรือ", "ปลากัด", "ตะเพียน", "ลำพู", "ทราย", "ปะการัง", "ม้าน้ำ", "นางนวล", "โลมา", "ทะเล", "สายลม"};
static_assert(titles.size() * nicknames.size() == traveller_count);
static_assert(titles.size() * veteran_nicknames.size() == veteran_count);

constexpr std::array mottos = {
	"วันนี้บัวบานเต็มบึงเลย",      // the whole pond is in bloom today
	"ค่อยๆ พาย เดี๋ยวก็ถึง",      // paddle gently, you will get there
	"ขออีกด่านเดียวแล้วจะนอน",   // one more level, then to bed
	"มาแลกพลังงานกันนะ",       // let's swap energy
	"สามดาวเท่านั้น!",          // three stars or nothing
	"แวะกินขนมที่ท่าน้ำได้นะ",     // drop by the pier for sweets
	"ช้างน้อยน่ารักที่สุด",         // the little elephant is the sweetest
	"ติดประตูเมื่อไร เรียกได้เลย", // call me when you are stuck at a gate
};

// One of `count`, from 0.
std::int64_t oneOf(std::size_t count, double chance)
{
	return static_cast<std::int64_t>(chance * static_cast<double>(count));
}

std::string nameOf(std::int64_t id)
{
	const auto place = static_cast<std::size_t>(id - first_neighbour);
	if (isVeteran(id))
		return std::string(titles[place % titles.size()]) +
			veteran_nicknames[place / titles.size() % veteran_nicknames.size()];
	const std::size_t round = place / nicknames.size();
	return std::string(titles[(place + round) % titles.size()]) + nicknames[place % nicknames.size()];
}

bool isEarlyBird(std::int64_t id)
{
	return id < first_neighbour + early_birds;
}

// The level that is not passed yet: for a veteran, one past the last. Most travellers stay near the start, a
// few go far; all are quick at first and slower with the years.
std::int64_t nextLevel(std::int64_t id, std::int64_t time)
{
	if (isVeteran(id))
		return MAX_MAPID + 1;
	const int least = isEarlyBird(id) ? early_birds_way : shortest_way;
	const double zeal = std::pow(stableRandom(id, keenness), 3);
	const double way = least + (MAX_MAPID - MIN_MAPID - least) * zeal;
	const double start = std::max(head_start, longest_head_start * zeal);
	const double days = static_cast<double>(std::max<std::int64_t>(time - garden_opens, 0)) / day;
	const double gone = start + (1 - start) * days / (days + days_to_half);
	return MIN_MAPID + static_cast<std::int64_t>(way * gone);
}

// The share of all wins at this level that stay below the neighbour's best.
double standingOn(std::int64_t id, std::int64_t level)
{
	const double effort = (stableRandom(id, skill) + stableRandom(id, level_tries, level)) / 2;
	double tries = std::lerp(fewest_tries, most_tries, effort);
	if (isVeteran(id))
	{
		const double way = static_cast<double>(level - MIN_MAPID) / (veterans_keenest_from - MIN_MAPID);
		tries *= std::lerp(veterans_first_effort, veterans_last_effort, std::min(way, 1.0));
	}
	return std::pow(stableRandom(id, level_score, level), 1 / tries);
}

// Rankings ask all neighbours at once, so what is slow to work out is kept: the stars until a neighbour
// passes another level, and when a week begins.
std::int64_t starsBelow(std::int64_t id, std::int64_t next)
{
	struct Counted
	{
		std::int64_t next = 0;
		std::int64_t stars = 0;
	};
	static std::array<Counted, neighbour_count> counted;
	Counted& own = counted[static_cast<std::size_t>(id - first_neighbour)];
	if (own.next != next)
	{
		own = {next};
		for (std::int64_t level = MIN_MAPID; level < next; ++level)
			own.stars += starsOfWin(level, standingOn(id, level));
	}
	return own.stars;
}

std::int64_t mondayOfWeek(std::int64_t week)
{
	static std::map<std::pair<std::int64_t, long>, std::int64_t> known; // by week and time zone
	const auto [monday, is_new] = known.try_emplace({week, timezone});
	if (is_new)
		monday->second = weekBegins(week);
	return monday->second;
}

std::int64_t vipLevelOf(std::int64_t id)
{
	constexpr std::size_t one_in = 12; // for each of the two kinds
	const std::int64_t drawn = oneOf(one_in, stableRandom(id, membership));
	return drawn <= 2 ? drawn : 0;
}

SocialProfileRecord profileOf(std::int64_t id)
{
	if (stableRandom(id, shows_picture) >= share_with_picture)
		return {};
	const std::string picture = std::to_string(1 + oneOf(pictures, stableRandom(id, looks)));
	return {.FriendId = id,
		.nickname = nameOf(id),
		.headimgurl = "/faces/" + picture + ".png",
		.headmd5 = "face" + picture};
}

// When one of a day's runs is played, in seconds from midnight; none when it is left out.
std::optional<std::int64_t> timeOfRun(std::int64_t id, std::int64_t run)
{
	if (stableRandom(id, plays_run, run) > 0.25 + 0.6 * stableRandom(id, keenness))
		return {};
	return 7 * hour + oneOf(16 * hour, stableRandom(id, run_hour, run));
}

ActivityRecord playRun(std::int64_t id, const EventPace& pace, std::int64_t run)
{
	const double form = 0.3 + 0.4 * stableRandom(id, skill) + 0.4 * stableRandom(id, run_luck, run);
	return {.scorePve = 10 * std::llround(form * pace.score / 10),
		.honorPve = 1,
		.record = std::llround(form * pace.collected)};
}
}

double stableRandom(std::int64_t id, std::int64_t subject, std::int64_t occasion)
{
	std::uint64_t mixed = 0;
	for (const std::int64_t part : {id, subject, occasion})
	{
		mixed += static_cast<std::uint64_t>(part) + 0x9e3779b97f4a7c15;
		mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
		mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
		mixed ^= mixed >> 31;
	}
	return std::ldexp(static_cast<double>(mixed >> 11), -53);
}

Person neighbour(std::int64_t id, std::int64_t time)
{
	const std::int64_t next = nextLevel(id, time);
	return {.id = id,
		.name = nameOf(id),
		.face = 1 + oneOf(faces, stableRandom(id, looks)),
		.vip = vipLevelOf(id),
		.highest = std::min<std::int64_t>(next, MAX_MAPID),
		.stars = starsBelow(id, next),
		.words = mottos[static_cast<std::size_t>(oneOf(mottos.size(), stableRandom(id, motto)))],
		.shown = profileOf(id)};
}

std::int64_t neighbourScore(std::int64_t id, std::int64_t level, std::int64_t time)
{
	return level < nextLevel(id, time) ? scoreOfWin(level, standingOn(id, level)) : 0;
}

ActivityRecord neighbourEvent(std::int64_t id, std::int64_t level, std::int64_t week, std::int64_t time)
{
	ActivityRecord total = {.mapId = level, .week = week};
	const bool joins = isEarlyBird(id) || stableRandom(id, joins_event, week + level) < share_in_events;
	if (!joins || (level != weekday_level && level != weekend_level))
		return total;
	const EventPace& pace = level == weekday_level ? weekday_pace : weekend_pace;
	const std::int64_t monday = mondayOfWeek(week);
	if (nextLevel(id, monday) < pace.opens_at)
		return total;
	for (int today = pace.first_day; today <= pace.last_day; ++today)
		for (int turn = 0; turn < most_runs_a_day; ++turn)
		{
			const std::int64_t run = ((week * 7 + today) * most_runs_a_day + turn) * 2 + level % 2;
			const bool opens = isEarlyBird(id) && today == pace.first_day && turn == 0;
			const std::optional<std::int64_t> at = opens ? 0 : timeOfRun(id, run);
			if (at && monday + today * day + *at <= time)
				updatePVEMapInfo(total, playRun(id, pace, run));
		}
	return total;
}

std::int64_t weekOf(std::int64_t time)
{
	const int since_monday = (weekdayOf(time) - MONDAY + 7) % 7;
	const std::int64_t half_a_week = 7 * day / 2; // wherever on earth that midnight is
	return (midnightOf(time, -since_monday) - first_monday + half_a_week) / (7 * day);
}

std::int64_t weekBegins(std::int64_t week, int days_later)
{
	const std::int64_t in_that_week = first_monday + week * 7 * day + 3 * day;
	return midnightOf(in_that_week, days_later - (weekdayOf(in_that_week) - MONDAY));
}
