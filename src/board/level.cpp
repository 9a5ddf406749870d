#include "board/level.h"

#include "board/codes.h"
#include "core/assets.h"
#include "core/json.h"
#include "core/log.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>
#include <utility>

namespace
{
constexpr int pool_places = 10; // with shares, every place in the pool of new pieces is a tenth

// A place in a level file that knows its name, so that whoever wrote the file learns what is wrong with it.
class Field
{
public:
	Field(const Value& value, std::string name) : value_(&value), name_(std::move(name)) {}

	[[noreturn]] void refuse(const std::string& what) const { throw LevelError(name_ + ": " + what); }

	bool given() const { return !value_->isNone(); }

	int whole() const
	{
		if (!value_->isWhole())
			refuse("expected a whole number");
		const std::int64_t value = value_->whole();
		if (std::abs(value) > 1'000'000'000)
			refuse("the number is too large");
		return static_cast<int>(value);
	}
	int whole(int otherwise) const { return given() ? whole() : otherwise; }

	double number() const
	{
		if (!value_->isNumber())
			refuse("expected a number");
		return value_->number();
	}

	bool truth(bool otherwise) const
	{
		if (!given())
			return otherwise;
		if (!value_->isTruth())
			refuse("expected true or false");
		return value_->truth();
	}

	std::string text() const
	{
		if (!given())
			return {};
		if (!value_->isText())
			refuse("expected a text");
		return value_->text();
	}

	Field operator[](const char* field) const
	{
		if (given() && !value_->isRecord())
			refuse("expected a record");
		return {(*value_)[std::string_view(field)], name_.empty() ? field : name_ + "." + field};
	}

	std::vector<Field> list() const
	{
		std::vector<Field> entries;
		if (given() && !value_->isList())
			refuse("expected a list");
		for (const Value& entry : value_->list())
			entries.emplace_back(entry, name_ + "[" + std::to_string(entries.size() + 1) + "]");
		return entries;
	}

	std::vector<int> wholes() const
	{
		std::vector<int> numbers;
		for (const Field& entry : list())
			numbers.push_back(entry.whole());
		return numbers;
	}

	std::vector<std::pair<std::string, Field>> named() const
	{
		std::vector<std::pair<std::string, Field>> entries;
		if (given() && !value_->isRecord())
			refuse("expected a record");
		for (const auto& [name, entry] : value_->record())
			entries.emplace_back(name, Field(entry, name_ + "." + name));
		return entries;
	}

	// A record whose names are numbers, in the order of these numbers.
	std::map<int, Field> numbered(int lowest, int highest) const
	{
		std::map<int, Field> entries;
		for (const auto& [name, entry] : named())
		{
			int number = 0;
			const auto end = name.data() + name.size();
			if (const auto [stop, error] = std::from_chars(name.data(), end, number);
				error != std::errc{} || stop != end || number < lowest || number > highest)
				entry.refuse(
					"expected a number from " + std::to_string(lowest) + " to " + std::to_string(highest));
			entries.emplace(number, entry);
		}
		return entries;
	}

	std::map<int, Field> byColumn() const { return numbered(1, pMaxCol); }
	std::map<int, Field> byCell() const
	{
		std::map<int, Field> entries = numbered(11, 88);
		for (const auto& [key, entry] : entries)
			entry.cellKey(key);
		return entries;
	}

	int cellKey(int key) const
	{
		if (!getRowCol(key).isOnBoard())
			refuse("there is no cell " + std::to_string(key));
		return key;
	}
	int cellKey() const { return cellKey(whole()); }

	Cell cell() const
	{
		const std::vector<int> place = wholes();
		if (place.size() != 2 || !checkBound(place[0], place[1]))
			refuse("expected [row, column] on the board");
		return {place[0], place[1]};
	}

	const Value& value() const { return *value_; }

private:
	const Value* value_;
	std::string name_;
};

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

std::array<std::vector<LevelReward>, 3> readAwards(const Field& field)
{
	std::array<std::vector<LevelReward>, 3> awards;
	std::size_t stars = 0;
	for (const Field& prizes : field.list())
	{
		if (stars == awards.size())
			prizes.refuse("there are only three stars");
		for (const Field& prize : prizes.list())
			awards[stars].push_back({prize["icon"].text(), prize["type"].text(), prize["value"].whole()});
		++stars;
	}
	return awards;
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
		for (const Field& toy : entry["position"].list())
			goal.position.push_back(toy.cellKey());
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
		{
			const Value value = entry.value();
			StartLayer layer;
			if (value.isRecord())
				layer = {entry["type"].whole(), std::make_shared<const Value>(value)};
			else
				layer = {entry.whole(), nullptr};
			const bool known = (layer.type >= pTYPE_HOLL && layer.type <= pTYPE_NONE) ||
				(layer.type >= pTYPE_Element_Barrier && layer.type <= pTYPE_WindBag) ||
				(layer.type >= pType_Monster_IceCube && layer.type <= pType_Barrier_CNFill);
			if (!known)
				entry.refuse("there is no layer " + std::to_string(layer.type));
			cells[key].push_back(std::move(layer));
		}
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

bool hasLayer(const MapRecord& level, int code)
{
	for (const auto& [key, layers] : level.pBuffData)
		for (const StartLayer& layer : layers)
			if (layer.type == code)
				return true;
	return false;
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
		return level.goalMode == PVEPlayModelToy || hasLayer(level, type);
	if (type == pTYPE_Element_Crystal && !level.nodeInfoExtra.empty())
		return true;
	if (hasLayer(level, type) || level.randomStorm["type"].whole() == type)
		return true;
	if (level.bombBarrierInfo)
		for (const auto& [key, bomb] : *level.bombBarrierInfo)
			if (bomb.type == type)
				return true;
	// These modes bring layers of their own.
	return level.isCloudLevel() || !level.monsterInfo.isNone() || !level.roadInfo.isNone() ||
		!level.randomPutIn.isNone();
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
	level.awards = readAwards(root["awards"]);
	for (const auto& [layout, count] : root["PreloadingResources"].named())
		level.PreloadingResources[layout] = count.whole();

	const std::vector<int> stars = root["starCondition"].wholes();
	if (stars.size() != 3 || stars[0] <= 0 || stars[1] <= stars[0] || stars[2] <= stars[1])
		root["starCondition"].refuse("expected three rising scores");
	std::copy(stars.begin(), stars.end(), level.starCondition.begin());
	for (const Field& item : root["items"].list())
		level.items.push_back(item["itemID"].whole());

	level.pBuffData = readLayers(root["pBuffData"]);
	for (const auto& [key, item] : root["tempItemData"].byCell())
		level.tempItemData[key] = item["value"].whole();
	level.eliminatElements = readColours(root["eliminatElements"]);
	for (const auto& [key, code] : root["InitMatix"].byCell())
		level.InitMatix[key] = code.whole();
	if (root["pveOninitMatrix"].given())
		level.pveOninitMatrix = readMatrix(root["pveOninitMatrix"]);

	if (root["disguiseInfo"].given())
	{
		level.disguiseInfo.emplace();
		for (const auto& [name, entry] : root["disguiseInfo"].named())
			if (name != "colElemetType")
				level.disguiseInfo->insert(entry.cellKey(std::atoi(name.c_str())));
		for (const auto& [key, entry] : root["disguiseInfo"]["colElemetType"].byCell())
			level.colElemetType[key] = entry["rate"].number();
	}
	if (root["ballStepInfo"].given())
	{
		level.ballStepInfo.emplace();
		for (const auto& [key, ball] : root["ballStepInfo"].byCell())
			(*level.ballStepInfo)[key] = {ball["step"].whole(), ball["awards"].whole()};
	}
	if (root["bombBarrierInfo"].given())
	{
		level.bombBarrierInfo.emplace();
		for (const auto& [key, bomb] : root["bombBarrierInfo"].byCell())
			(*level.bombBarrierInfo)[key] = {bomb["step"].whole(), bomb["type"].whole(), bomb["num"].whole()};
	}
	for (const auto& [key, extra] : root["nodeInfoExtra"].byCell())
		level.nodeInfoExtra[key] = extra["subType"].whole();
	level.subValue = root["subValue"].whole(0);
	for (const auto& [key, entry] : root["UpLayerNoDepthTest"].byCell())
		level.UpLayerNoDepthTest.insert(key);
	level.UpLayerNoDepthTestAll = root["UpLayerNoDepthTestAll"].truth(false);

	for (const auto& [col, row] : root["colMaxRow"].byColumn())
	{
		if (row.whole() < 1 || row.whole() > pMaxRow)
			row.refuse("there is no such row");
		level.colMaxRow[col] = row.whole();
	}
	for (const Field& portal : root["portals"].list())
	{
		const std::vector<Field> out = portal["outPoint"].list();
		const std::vector<Field> in = portal["inPoint"].list();
		if (out.size() != 1 || in.size() != 1)
			portal.refuse("a portal has one cell at each end");
		level.portals.push_back({out[0].cellKey(), in[0].cellKey()});
	}
	level.showPortals = root["showPortals"].truth(true);
	for (const auto& [col, left] : root["firstSearch"].byColumn())
		level.firstSearch[col] = left.truth(false);

	level.randomStorm = root["randomStorm"].value();
	level.randomPutIn = root["randomPutIn"].value();
	level.cloundsBuffer = root["cloundsBuffer"].value();
	level.monsterInfo = root["monsterInfo"].value();
	level.monsterHitBlood = root["monsterHitBlood"].wholes();
	level.roadInfo = root["roadInfo"].value();
	level.MovingRoad = root["MovingRoad"].value();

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
std::map<int, std::unique_ptr<const MapRecord>> levels; // an empty place: tried before, in vain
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
		{110000007, 15, 1010},
		{110000102, 10000, 1013},
		{110000105, 35000, 1020},
	}};
	static const std::array<LevelOffer, 3> against_time{{
		{110000101, 15, 1021},
		{110000102, 10000, 1013},
		{110000105, 35000, 1020},
	}};
	return game_type == pGAMETYPE_TIME ? against_time : with_moves;
}
