#include "board/level.h"

#include "board/codes.h"
#include "board/field.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/ice_storm.h"
#include "board/obstacles/settings.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/storm.h"
#include "board/obstacles/ufo.h"
#include "core/assets.h"
#include "core/json.h"
#include "core/log.h"
#include "rules/shop/booster_prices.h"
#include "rules/shop/items.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>
#include <utility>

namespace
{
constexpr int pool_places = 10; // with shares, every place in the pool of new pieces is a tenth

int convertIconIndex(const std::string& name)
{
	static const std::map<std::string, int> names{
		{"pTYPE_PhyAttack", pTYPE_PhyAttack},
		{"pTYPE_MagAttack", pTYPE_MagAttack},
		{"pTYPE_ManaStone", pTYPE_ManaStone},
		{"pTYPE_BombStar", pTYPE_BombStar},
		{"pTYPE_BloodBottle", pTYPE_BloodBottle},
		{"pTYPE_GreenBottle", pTYPE_GreenBottle},
		{"pTYPE_Element_Combinant", pTYPE_Element_Combinant},
	};
	const auto found = names.find(name);
	return found == names.end() ? 0 : found->second;
}

LevelTerms readStars(const Field& root)
{
	const LevelTerms terms = readTerms(root);
	const auto [one, two, three] = terms.starCondition;
	if (root["starCondition"].list().size() != 3 || one <= 0 || two <= one || three <= two)
		root["starCondition"].refuse("expected three rising scores");
	if (root["awards"].list().size() > 3)
		root["awards"].refuse("there are only three stars");
	return terms;
}

std::vector<GoalEntry> readGoals(const Field& field)
{
	std::vector<GoalEntry> goals;
	for (const Field& entry : field.list())
	{
		GoalEntry goal;
		goal.icon = entry["icon"].text();
		goal.num = entry["num"].whole(0);
		goal.type = entry["type"].whole();
		goal.toyStep = entry["toyStep"].whole(0);
		goal.pointCols = entry["pointCols"].wholes();
		goal.position = entry["position"].cellKeys();
		for (const Field& exit : entry["pointouts"].list())
			goal.pointouts.push_back(exit.cell());
		for (const int col : goal.pointCols)
			if (col < 1 || col > pMaxCol)
				entry["pointCols"].refuse("there is no column " + std::to_string(col));
		goals.push_back(std::move(goal));
	}
	return goals;
}

std::map<int, std::vector<StartLayer>> readLayers(const Field& field)
{
	std::map<int, std::vector<StartLayer>> cells;
	for (const auto& [key, entries] : field.byCell())
	{
		for (const Field& entry : entries.list())
			cells[key].push_back(readLayer(entry));
	}
	return cells;
}

ColourPool readColours(const Field& field)
{
	ColourPool pool;
	pool.randomNum = field["randomNum"].whole();
	pool.Inevitable = field["Inevitable"].wholes();
	pool.NotInevitable = field["NotInevitable"].wholes();
	for (const auto& [name, share] : field["InevitableRate"].named())
		if (const int colour = convertIconIndex(name))
			pool.InevitableRate[colour] = static_cast<int>(std::lround(share.number() * pool_places));
	for (const auto& [col, codes] : field["channelElemets"].byColumn())
	{
		pool.channelElemets[col] = codes.wholes();
		if (pool.channelElemets[col].empty())
			codes.refuse("a column's list needs a piece");
	}

	const std::set<int> never(pool.NotInevitable.begin(), pool.NotInevitable.end());
	std::set<int> possible(pool.Inevitable.begin(), pool.Inevitable.end());
	for (int colour = 1; colour <= pNormalMax_ICON; ++colour)
		if (!never.contains(colour))
			possible.insert(colour);
	if (pool.randomNum < 1 || pool.randomNum > static_cast<int>(possible.size()))
		field["randomNum"].refuse("the pool has not so many colours");
	for (const int code : pool.Inevitable)
		if (!CheckIs3Elements(code))
			field["Inevitable"].refuse("there is no colour " + std::to_string(code));
	return pool;
}

double readChance(const Field& field)
{
	if (field.number() < 0 || field.number() > 1)
		field.refuse("expected a chance from 0 to 1");
	return field.number();
}

Grid<int> readMatrix(const Field& field)
{
	Grid<int> matrix;
	const std::vector<Field> lines = field.list();
	if (lines.size() != pMaxRow)
		field.refuse("expected eight rows, the top row first");
	for (int row = 1; row <= pMaxRow; ++row)
	{
		const std::vector<int> codes = lines[pMaxRow - row].wholes();
		if (codes.size() != pMaxCol)
			lines[pMaxRow - row].refuse("expected eight pieces");
		for (int col = 1; col <= pMaxCol; ++col)
			matrix(row, col) = codes[col - 1];
	}
	return matrix;
}

// What the animals of single cells are or carry.
void readSpecialPieces(const Field& root, MapRecord& level)
{
	if (root["disguiseInfo"].given())
	{
		level.disguiseInfo.emplace();
		for (const auto& [name, entry] : root["disguiseInfo"].named())
			if (name != "colElemetType")
				level.disguiseInfo->insert(entry.cellKey(std::atoi(name.c_str())));
		for (const auto& [key, entry] : root["disguiseInfo"]["colElemetType"].byCell())
			level.colElemetType[key] = readChance(entry["rate"]);
	}
	if (root["ballStepInfo"].given())
	{
		level.ballStepInfo.emplace();
		for (const auto& [key, ball] : root["ballStepInfo"].byCell())
			(*level.ballStepInfo)[key] = {ball["step"].atLeast(1), ball["awards"].atLeast(1)};
	}
	if (root["bombBarrierInfo"].given())
	{
		level.bombBarrierInfo.emplace();
		for (const auto& [key, bomb] : root["bombBarrierInfo"].byCell())
			(*level.bombBarrierInfo)[key] = {
				bomb["step"].atLeast(1), readSpreadLayer(bomb["type"]), bomb["num"].atLeast(0)};
	}
	for (const auto& [key, extra] : root["nodeInfoExtra"].byCell())
		level.nodeInfoExtra[key] = extra["subType"].oneOf({pTYPE_Element_Shell, pTYPE_Element_Crystal});
	level.subValue = root["subValue"].whole(0);
}

// By which ways new pieces come to their cells.
void readWays(const Field& root, MapRecord& level)
{
	for (const auto& [col, row] : root["colMaxRow"].byColumn())
		level.colMaxRow[col] = row.between(1, pMaxRow);
	for (const Field& portal : root["portals"].list())
	{
		const std::vector<Field> out = portal["outPoint"].list();
		const std::vector<Field> in = portal["inPoint"].list();
		if (out.size() != 1 || in.size() != 1)
			portal.refuse("a portal has one cell at each end");
		level.portals.push_back({out[0].cellKey(), in[0].cellKey()});
	}
	level.showPortals = root["showPortals"].boolean(true);
	for (const auto& [col, left] : root["firstSearch"].byColumn())
		level.firstSearch[col] = left.boolean(false);
}

// Whether a colour is sure to enter the board.
bool isDealt(const MapRecord& level, int colour)
{
	const ColourPool& pool = level.eliminatElements;
	const auto has = [&](const std::vector<int>& codes)
	{ return std::find(codes.begin(), codes.end(), colour) != codes.end(); };
	if (has(pool.Inevitable))
		return true;
	for (const auto& [col, codes] : pool.channelElemets)
		if (has(codes))
			return true;
	int possible = 0;
	for (int code = 1; code <= pNormalMax_ICON; ++code)
		if (std::find(pool.NotInevitable.begin(), pool.NotInevitable.end(), code) == pool.NotInevitable.end())
			++possible;
	return colour <= pNormalMax_ICON && !has(pool.NotInevitable) && possible <= pool.randomNum;
}

// Whether a goal's piece or layer can ever be there to be collected.
bool canOccur(const MapRecord& level, int type)
{
	if (type >= 1 && type <= pTYPE_Element_Combinant)
		return isDealt(level, type);
	if (type == pTYPE_Element_Combinant2)
		return isDealt(level, type) || isDealt(level, pTYPE_Element_Combinant);
	if (type >= pTYPE_EOEliminatType_4 && type <= pTYPE_EOEliminatType5T5)
		return true; // deeds
	if (type == pBuffer_TYPE_Toy1 || type == pTYPE_Element_UFO)
		return level.goalMode == PVEPlayModelToy || level.hasLayer(type);
	if (type == pTYPE_JUMP_MONSTER && canOccur(level, pTYPE_JUMP_MONSTER2))
		return true;
	if (type == pTYPE_Element_Crystal && !level.nodeInfoExtra.empty())
		return true;
	if (level.hasLayer(type) || (level.randomStorm && level.randomStorm->type == type))
		return true;
	if ((type == pTYPE_Element_Poison && level.hasLayer(pTYPE_Element_PosionFrog)) ||
		isScatteredByIceStorm(level, type))
		return true;
	if (level.bombBarrierInfo)
		for (const auto& [key, bomb] : *level.bombBarrierInfo)
			if (bomb.type == type)
				return true;
	if (level.monsterInfo && level.monsterInfo->brings(type))
		return true;
	if (level.isCloudLevel())
		return level.cloundsBuffer->brings(type);
	// The road brings layers of its own.
	return level.roadInfo != nullptr;
}

// Of all that a cleared piece could count for, these two combinations come first and leave nothing to others.
bool isCombination(int goal)
{
	return goal == pTYPE_EOEliminatType4TL || goal == pTYPE_EOEliminatType4T5;
}

bool isCountedOnPieces(int goal)
{
	return CheckIs3Elements(goal) || goal == pTYPE_EOEliminatType_4 ||
		goal == pTYPE_EOEliminatType_4_USEROW || goal == pTYPE_Element_Crystal ||
		goal == pTYPE_Element_Rabbit || goal == pTYPE_Element_ColorDoor;
}

void checkGoalsAreCounted(const Field& field, const std::vector<GoalEntry>& goals)
{
	constexpr int never_counted[] = {pTYPE_Element_Combinant, pTYPE_EOEliminatType_5, pTYPE_EOEliminatType4T4,
		pTYPE_EOEliminatTypeLTL, pTYPE_EOEliminatTypeLT5, pTYPE_EOEliminatType5T5, pTYPE_Element_SnowMan,
		pTYPE_Element_Shell2, pTYPE_Element_PosionFrog, pTYPE_Element_FlipDoor};
	const bool combinations = std::ranges::any_of(goals, isCombination, &GoalEntry::type);
	for (const GoalEntry& goal : goals)
	{
		if (std::ranges::count(never_counted, goal.type))
			field.refuse("nothing counts for " + std::to_string(goal.type));
		if (combinations && isCountedOnPieces(goal.type))
			field.refuse("beside a goal of 35 or 37 nothing counts for " + std::to_string(goal.type));
	}
}

void checkGoals(const Field& root, const MapRecord& level)
{
	const Field field = root["passCondition"];
	if (level.passCondition.empty() || level.passCondition.size() > 4)
		field.refuse("expected one to four goals");
	if (level.goalMode == PVEPlayModelScore)
	{
		if (level.passCondition.size() != 1 || level.passCondition[0].type < 1)
			field.refuse("a score level has one goal, whose type is the score to reach");
		return;
	}
	checkGoalsAreCounted(field, level.passCondition);
	checkUFOGoal(field, level);
	for (const GoalEntry& goal : level.passCondition)
		if (!canOccur(level, goal.type))
			field.refuse("nothing brings " + std::to_string(goal.type) + " onto the board");
	if (level.goalMode != PVEPlayModelToy)
		return;

	const GoalEntry& toys = level.passCondition[0];
	if (toys.pointouts.empty())
		field.refuse("toys need an exit (pointouts)");
	const auto isOpen = [&](int col)
	{
		const auto top = level.pBuffData.find(getValue(pMaxRow, col));
		if (top != level.pBuffData.end())
			for (const StartLayer& layer : top->second)
				if (layer.type == pTYPE_WALL || layer.type == pBuffer_TYPE_IceCube)
					return false;
		return true;
	};
	bool entry = !toys.pointCols.empty();
	for (int col = 1; col <= pMaxCol && !entry; ++col)
		entry = isOpen(col);
	if (!entry)
		field.refuse("toys need a column to enter (pointCols)");
}
}

bool MapRecord::hasLayer(int code) const
{
	for (const auto& [key, layers] : pBuffData)
		for (const StartLayer& layer : layers)
			if (layer.type == code)
				return true;
	return false;
}

int MapRecord::gameType() const
{
	return gateStep ? pGAMETYPE_STEP : pGAMETYPE_TIME;
}

MapRecord readLevel(const std::string& text, int id)
{
	const std::optional<Value> file = parseJson(text);
	if (!file || !file->isRecord())
		throw LevelError("the file is no JSON record");
	const Field root(*file, "");

	MapRecord level;
	level.id = id;
	if (root["gateStep"].given())
		level.gateStep = root["gateStep"].whole();
	level.gateTime = root["gateTime"].whole(0);
	if (level.gateStep ? *level.gateStep < 1 : level.gateTime < 1)
		root["gateStep"].refuse("a level needs moves (gateStep) or seconds (gateTime)");
	level.caculateType = root["caculateType"].whole(ElimCalculateDefalut);
	level.gateDesc = root["gateDesc"].text();
	level.pMapName = root["pMapName"].text();
	level.wayIcon = root["wayIcon"].text();
	for (const auto& [layout, count] : root["PreloadingResources"].named())
		level.PreloadingResources[layout] = count.whole();

	static_cast<LevelTerms&>(level) = readStars(root);
	for (const Field& item : root["items"].list())
		level.items.push_back(item["itemID"].whole());

	level.pBuffData = readLayers(root["pBuffData"]);
	for (const auto& [key, item] : root["tempItemData"].byCell())
		level.tempItemData[key] = readTempItem(item);
	level.eliminatElements = readColours(root["eliminatElements"]);
	for (const auto& [key, code] : root["InitMatix"].byCell())
		level.InitMatix[key] = code.whole();
	if (root["pveOninitMatrix"].given())
		level.pveOninitMatrix = readMatrix(root["pveOninitMatrix"]);
	readSpecialPieces(root, level);
	for (const auto& [key, entry] : root["UpLayerNoDepthTest"].byCell())
		level.UpLayerNoDepthTest.insert(key);
	level.UpLayerNoDepthTestAll = root["UpLayerNoDepthTestAll"].boolean(false);
	readWays(root, level);
	readObstacleModes(root, level);

	const std::map<int, Field> modes = root["passCondition"].numbered(PVEPlayModelScore, PVEPlayModelElimi);
	if (modes.size() != 1)
		root["passCondition"].refuse("expected one goal mode");
	level.goalMode = modes.begin()->first;
	level.passCondition = readGoals(modes.begin()->second);
	checkGoals(root, level);
	return level;
}

MapRecord readLevelFile(const std::filesystem::path& file, int id)
{
	std::ifstream stream(file);
	if (!stream)
		throw LevelError("there is no file " + file.string());
	std::stringstream text;
	text << stream.rdbuf();
	return readLevel(text.str(), id);
}

namespace
{
std::map<int, std::unique_ptr<const MapRecord>> levels; // null: there is no such file, or it cannot be read
}

const MapRecord* MapCondition(int id)
{
	if (const auto known = levels.find(id); known != levels.end())
		return known->second.get();
	std::unique_ptr<const MapRecord>& place = levels[id];
	const std::filesystem::path file = assetFile("levels/" + std::to_string(id) + ".json");
	if (!std::filesystem::exists(file))
		return nullptr;
	try
	{
		place = std::make_unique<const MapRecord>(readLevelFile(file, id));
	}
	catch (const LevelError& error)
	{
		logerror("level", id, error.what());
	}
	return place.get();
}

void useLevel(MapRecord record)
{
	const int id = record.id;
	levels[id] = std::make_unique<const MapRecord>(std::move(record));
}

void useShippedLevels()
{
	levels.clear();
}

const std::array<LevelOffer, 3>& MapModle_Items(int game_type)
{
	static const std::array<LevelOffer, 3> with_moves{{
		{more_moves_item, first_booster_price, 1010},
		{reshuffle_item + one_level_copy, second_booster_price, 1013},
		{egg_item, egg_price, 1020},
	}};
	static const std::array<LevelOffer, 3> against_time{{
		{more_time_item + one_level_copy, first_booster_price, 1021},
		{reshuffle_item + one_level_copy, second_booster_price, 1013},
		{egg_item, egg_price, 1020},
	}};
	return game_type == pGAMETYPE_TIME ? against_time : with_moves;
}
