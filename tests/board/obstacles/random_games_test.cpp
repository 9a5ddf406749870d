// Random games on the trial levels of tests/play/obstacles/, alone and mixed by threes. A few hundred are
// played with the other tests; LOTUS_GAMES=20000 plays that many. A board that fails is printed as a level
// file, for `playtest`.
#include "../picture.h"
#include "board/boosters.h"
#include "board/obstacles/block.h"
#include "board/obstacles/flip_door.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "players/hint_player.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <cstdlib>
#include <fstream>
#include <random>

namespace
{
using Json = nlohmann::json;

constexpr int shards = 8;
constexpr int usual_games = 320;
constexpr int games_a_trial = 4;
constexpr int replay_every = 3;
constexpr int booster_every = 6; // moves, in the mean

constexpr const char* fields_by_cell[] = {
	"pBuffData", "InitMatix", "nodeInfoExtra", "disguiseInfo", "ballStepInfo", "bombBarrierInfo"};

const std::map<std::string, Json>& trials()
{
	static const auto all = []
	{
		std::map<std::string, Json> read;
		for (const auto& file : std::filesystem::directory_iterator("tests/play/obstacles"))
			if (file.path().extension() == ".json")
				read[file.path().stem()] = Json::parse(std::ifstream(file.path()));
		return read;
	}();
	return all;
}

// Lays trial levels over each other. Creatures of one cell go to cells drawn by lot, the others stay where
// they are. Flip doors and moving roads take whatever they find there.
class Mixture
{
public:
	explicit Mixture(std::uint64_t seed) : lot_(seed) {}

	MapRecord draw()
	{
		for (;;)
			try
			{
				if (mixThree())
					return readLevel(level_.dump(), picture::test_level);
			}
			catch (const LevelError&) // a snowman on a moving road, say
			{
			}
	}

	std::string text() const { return level_.dump(); }

private:
	static bool isOfOnePiece(const std::string& name)
	{
		return std::ranges::any_of(std::array{"turbo", "snowman", "ufo", "road_", "star_war", "clouds"},
			[&](const char* kind) { return name.starts_with(kind); });
	}

	bool mixThree()
	{
		std::set<std::string> names;
		while (names.size() < 3)
			if (const std::string& name = std::next(trials().begin(), upTo(trials().size()))->first;
				!name.starts_with("crowd") && !name.starts_with("restless")) // those are mixed already
				names.insert(name);
		level_ = Json::object();
		taken_ = {};
		for (const bool whole : {true, false})
			for (const std::string& name : names)
				if (isOfOnePiece(name) == whole && !add(trials().at(name), whole))
					return false;
		if (level_.contains("cloundsBuffer") && level_.contains("pBuffData"))
			return false; // the tall board has no other layers than its own
		level_["gateStep"] = 25;
		return true;
	}

	bool add(const Json& trial, bool whole)
	{
		for (const int key : cellsOfModes(trial))
			if (!taken_.insert(key).second)
				return false;
		for (const auto& [field, value] : trial.items())
			if (field == "passCondition")
				addGoals(value);
			else if (std::ranges::count(fields_by_cell, field) == 0)
				level_.emplace(field, value);
			else
				for (const auto& [key, what] : value.items())
					if (!put(field, key, what, whole))
						return false;
		return true;
	}

	static std::vector<int> cellsOfModes(const Json& trial)
	{
		std::vector<int> keys;
		const Json monsters = trial.value("monsterInfo", Json::object());
		for (const auto& monster : monsters.items())
			for (const Cell part : blockAt({std::stoi(monster.key()) / 10, std::stoi(monster.key()) % 10}))
				keys.push_back(part.key());
		if (trial.contains("roadInfo"))
			keys = trial["roadInfo"]["roads"].get<std::vector<int>>();
		for (const Cell cell : all_cells)
			if (trial.contains("cloundsBuffer") && cell.row <= 2)
				keys.push_back(cell.key());
		return keys;
	}

	void addGoals(const Json& modes)
	{
		Json& goals = level_["passCondition"];
		if (goals.is_null() || !modes.contains("5"))
			goals = modes;
		else if (goals.contains("5") && upTo(2))
			goals["5"] = modes["5"];
	}

	bool put(const std::string& field, const std::string& key, const Json& what, bool whole)
	{
		if (key == "colElemetType" || whole)
		{
			level_[field][key] = what;
			return !whole || taken_.insert(std::stoi(key)).second;
		}
		const bool is_flip_door = what.is_array() && what.back().contains("isOpen");
		int place = 0;
		do
			place = getValue(upTo(pMaxRow) + 1, upTo(pMaxCol) + 1);
		while (taken_.contains(place) && !(is_flip_door && mayBeShutIn(place)));
		Json& there = level_[field][std::to_string(place)];
		if (taken_.insert(place).second)
			there = what;
		else
			there.push_back(what.back());
		return true;
	}

	// One creature that stands alone on this cell.
	bool mayBeShutIn(int key) const
	{
		constexpr LayerKinds not_alone{pTYPE_WALL, pTYPE_Element_FlipDoor, pTYPE_Element_SnowMan,
			pTYPE_Element_Light, pTYPE_Element_Turbo};
		const std::string name = std::to_string(key);
		for (const std::string field : fields_by_cell)
			if (level_.contains(field) && level_[field].contains(name))
				return field != "pBuffData" ||
					std::ranges::none_of(level_[field][name], [&](const Json& layer)
						{ return not_alone.has((layer.is_object() ? layer["type"] : layer).get<int>()); });
		return false;
	}

	int upTo(std::size_t count) { return static_cast<int>(lot_() % count); }

	std::mt19937_64 lot_;
	Json level_;
	std::set<int> taken_;
};

// What is wrong with a cell of a board at rest; empty when all is well.
std::string faultOf(const pCombat& board, Cell cell)
{
	// Not ice, crates and poison: bombs and ice storms throw those over pieces.
	constexpr LayerKinds fill_their_cell = monster_parts |
		LayerKinds{pTYPE_WALL, pTYPE_Element_PosionFrog, pTYPE_Element_Shell2, pTYPE_Element_Clouds,
			pTYPE_Element_ReScure, pTYPE_Element_IceStorm, pTYPE_Element_SnowMan, pTYPE_Element_Turbo,
			pTYPE_Element_ColorDoor, pTYPE_WindBag};
	const int code = board.array[cell];
	const nodeInfo& piece = board.cells[cell];
	const pbufferData& layers = board.buffData;
	const LayerPtr door = layers.getIsExist(cell.key(), pTYPE_Element_FlipDoor);
	const auto isRider = [](const LayerPtr& layer) { return riders.has(layer->value); };

	if (piece.iconIndex != code)
		return "the player sees another piece than lies there";
	if (code && (layers.has(cell, fill_their_cell) || (door && !isOpen(*door))))
		return "a piece lies inside an obstacle";
	if (!code && (piece.subType || piece.tempItem || piece.isDisguise))
		return "a piece has left something behind";
	if (!code && layers.has(cell, riders | LayerKinds{pBuffer_TYPE_Freeze}))
		return "a rider or a freeze lies on nothing";
	if (std::ranges::count_if(layers.getBarrierBykey(cell.key()), isRider) > 1)
		return "two ride on one piece";
	for (const int creature : {pTYPE_JUMP_MONSTER3, pTYPE_Element_UFO})
		if (layers.has(cell, creature) != (code == creature))
			return "a creature and its piece have parted";
	if (layers.has(cell, pTYPE_Element_Shell) != (piece.subType == pTYPE_Element_Shell))
		return "a shell and its piece have parted";
	return "";
}

int lanternsAccountedFor(pCombat& board)
{
	int lanterns =
		PGameData.pCRecords[0].Index + static_cast<int>(board.buffData.all(pTYPE_Element_UFO).size());
	for (const auto& [door, contents] : board.mechanics.of<FlipDoors>().shutIn)
		lanterns += contents.piece && contents.piece->code == pTYPE_Element_UFO;
	return lanterns;
}

std::string faultOf(pCombat& board)
{
	for (const Cell cell : all_cells)
		if (const std::string fault = faultOf(board, cell); !fault.empty())
			return fault + " at " + std::to_string(cell.key());
	const GoalEntry& goal = board.mapCondition->passCondition[0];
	if (goal.type == pTYPE_Element_UFO && lanternsAccountedFor(board) != goal.num)
		return "a lantern is lost or doubled";
	if (hasRun(board))
		return "a run is left lying";
	if (board.mapCondition->isCloudLevel())
		return ""; // what a rise opens is filled with the next move
	return eliminateAllCryStalNodeInfos(board) ? "a hole is left open" : "";
}

void useSomeBooster(pCombat& board)
{
	constexpr int boosters[] = {pItemTypeHammer, pItemTypeMagic, pItemTypePowerMagic};
	UseItem(board, boosters[randomUpTo(3) - 1]);
	if (!useArmedItemOn(board, {randomUpTo(pMaxRow), randomUpTo(pMaxCol)}))
		disarmItem(board);
}

struct Game
{
	std::string fault;
	std::vector<std::pair<Grid<int>, int>> course; // board and score after each move
};

Game play(std::uint64_t seed)
{
	Game game;
	HintPlayer player(picture::test_level, seed, seed % 5 ? Taste::anyHint : Taste::bestHint);
	pCombat& board = *PGameData.combat;
	for (player.move(); player.isPlaying(); player.move())
	{
		game.course.emplace_back(board.array, PGameData.PVEScore);
		game.fault = faultOf(board);
		if (!game.fault.empty())
			return game;
		if (randomUpTo(booster_every) == 1)
			useSomeBooster(board);
	}
	if (player.isStuck() || player.refused())
		game.fault = player.isStuck() ? "the game froze" : "a hint was no move";
	return game;
}

void expectSoundGame(std::uint64_t seed, const std::string& level)
{
	const Game game = play(seed);
	if (!game.fault.empty())
		ADD_FAILURE() << "FAULT " << game.fault << ", seed " << seed << ", move " << PGameData.combat->step
					  << "\n"
					  << picture::show(*PGameData.combat, pMaxRow, pMaxCol) << level;
	else if (seed % replay_every == 0)
	{
		EXPECT_TRUE(play(seed).course == game.course) << "FAULT seed " << seed << " gave another game\n"
													  << level;
	}
}

class RandomGames : public testing::TestWithParam<int>
{
};
}

TEST_P(RandomGames, OnEachTrialLevel)
{
	int place = 0;
	for (const auto& [name, trial] : trials())
	{
		if (place++ % shards != GetParam())
			continue;
		useLevel(readLevel(trial.dump(), picture::test_level));
		for (int seed = 1; seed <= games_a_trial; ++seed)
			expectSoundGame(seed, name);
	}
}

TEST_P(RandomGames, AmongThreeKindsOfCreatures)
{
	const char* asked = std::getenv("LOTUS_GAMES");
	const int games = asked ? std::atoi(asked) : usual_games;
	for (int seed = GetParam(); seed < games; seed += shards)
	{
		Mixture mixture(seed);
		useLevel(mixture.draw());
		expectSoundGame(seed, mixture.text());
	}
}

INSTANTIATE_TEST_SUITE_P(Shard, RandomGames, testing::Range(0, shards));

// Faults that the long runs have found.
TEST(Mixtures, ThoseThatCannotWorkAreRefused)
{
	const auto with = [](const char* trial, const char* other, std::initializer_list<const char*> fields)
	{
		Json level = trials().at(trial);
		for (const char* field : fields)
			level[field] = trials().at(other)[field];
		return level.dump();
	};
	for (const std::string& level : {with("road_1155", "moving_road_1146", {"MovingRoad"}),
			 with("clouds_1150", "road_1155", {"roadInfo"}),
			 with("clouds_1150", "star_war_monster_1143", {"monsterInfo", "monsterHitBlood"})})
		EXPECT_THROW(readLevel(level, picture::test_level), LevelError) << level;
}

TEST(Mixtures, NoBombTicksWhereAShutDoorLeftNoPiece)
{
	Json level = trials().at("bomb_1120");
	level["pBuffData"]["77"] = Json::parse(R"([{"type": 61, "isOpen": false}])");
	useLevel(readLevel(level.dump(), picture::test_level));
	expectSoundGame(1, "");
}
