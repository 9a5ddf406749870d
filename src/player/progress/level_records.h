// A record for each level of the map that the player has reached, and the booking of a level's start and end:
// energy and boosters are paid for, stars and rewards come in, the next level opens.
#pragma once

#include "player/storage/unit.h"
#include "rules/define.h"
#include "rules/levels/level_results.h"

#include <array>
#include <map>
#include <optional>

// What the player chose on the panel before a level, slot by slot.
struct LevelStart
{
	std::int64_t level = 0;
	bool offers = true;              // false where no panel was shown
	std::array<bool, 2> chosen = {}; // the first two slots
	std::int64_t eggs = 0;           // in the third; 0 is no choice
};

enum class StartRefusal
{
	none, // the start is booked
	no_such_level,
	not_reached,
	gold,
	money,
	stamina
};

// One attempt as it is booked, won or lost.
struct LevelResult
{
	std::int64_t level = 0;
	std::int64_t score = 0;
	std::int64_t moves = 0;
	std::int64_t moves_left = 0;
	std::int64_t seconds = 0;
	std::int64_t time = 0;
	std::map<std::int64_t, std::int64_t> items_used = {}; // by item
};

class mapMgr : public NetMultiUnit<ReachedLevelRecord>
{
public:
	explicit mapMgr(PlayerAbstract& owner);

	void onRookieLogin();
	bool onLoaded() override;
	Saved SaveTofile(std::int64_t account_id) override;

	ReachedLevelRecord* addMap(std::int64_t level); // none when the level has its record

	// Books the start and takes what it costs. A refusal takes nothing; the screen says why.
	StartRefusal PVEReadyGo(const LevelStart& start);

	// Books the end of an attempt at a level of the map. True when the next level has opened.
	bool UploadPVE(const LevelResult& result);
	void uploadQuit(std::int64_t level); // left without an end

	// --- Currently unused: kept as part of the interface.
	void checkTimeup(std::int64_t level, std::int64_t time); // the wait at a gate begins anew
	void SendKeyReward(std::int64_t level);                  // for the key levels of a block of forty

private:
	void fillGaps();
	void freeStuckPlayer();
	void levelPassed(const LevelResult& result, const LevelOutcome& outcome);
	void sendUpload(const LevelResult& result, std::int64_t stars);
};

constexpr bool CheckMapId(std::int64_t level)
{
	return level >= MIN_MAPID && level <= MAX_MAPID;
}

std::int64_t starsFor(std::int64_t level, std::int64_t score); // 0 to 3

// Of the current player.
std::int64_t getCurrStarsNumber();
std::int64_t getStarNumberDuring(std::int64_t first, std::int64_t last);
std::int64_t getNotThreeStarMapId(std::int64_t first,
	std::int64_t last);                             // the highest; `first` when none is left
std::int64_t getStageWithMapId(std::int64_t level); // the number that players see

LevelResult presentResult(); // of the attempt in `PGameData`
