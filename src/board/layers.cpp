#include "board/layers.h"

#include "board/attempt.h"
#include "board/level.h"
#include "board/view.h"
#include "core/chance.h"

#include <algorithm>

namespace
{
constexpr int highest_stack = 5;
constexpr int barrier_hits = 3;
constexpr int cage_hits = 3;            // when the level gives none
constexpr int wind_bag_hits = 3;        // when the level gives none
constexpr int monster_life = 3;         // a swallow monster is gone in this state
constexpr int fixed_doors_level = 1039; // its doors keep the colours that the level gives them

constexpr LayerKinds stacked_kinds{
	pBuffer_TYPE_IceCube, pTYPE_Element_Barrier_DOWN, pTYPE_Element_Barrie_Left, pTYPE_Element_Reclaim};
constexpr LayerKinds fences{pTYPE_Element_Barrier_DOWN, pTYPE_Element_Barrie_Left};

// A cell as a key, or as [row, column].
int cellKey(const Value& place)
{
	if (place.isList())
		return getValue(static_cast<int>(place[0].whole()), static_cast<int>(place[1].whole()));
	return static_cast<int>(place.whole());
}

LayerInfo readInfo(const std::shared_ptr<const Value>& settings)
{
	const Value& given = *settings;
	const auto whole = [&](const char* field, int otherwise = 0)
	{ return static_cast<int>(given[field].whole(otherwise)); };

	LayerInfo info;
	info.settings = settings;
	info.type = whole("type");
	info.subType = whole("subType");
	info.state = whole("state");
	info.eliminateIndex = whole("eliminateIndex");
	info.eliminateNum = whole("eliminateNum");
	info.reScureIndex = whole("reScureIndex");
	info.reScureTime = whole("reScureTime");
	info.windNum = whole("windNum");
	info.count = whole("count");
	info.range = whole("range");
	info.step = whole("step");
	info.Index = whole("Index");
	info.cd = whole("cd");
	info.currCD = whole("currCD");
	info.direction = whole("direction");
	info.pKey = whole("pKey");
	info.isOpen = given["isOpen"].truth();
	for (const Value& col : given["cols"].list())
		info.cols.push_back(static_cast<int>(col.whole()));
	for (const Value& point : given["points"].list())
		info.points.push_back(cellKey(point));
	return info;
}

void enter(std::optional<LayersByCell>& registry, const LayerPtr& layer)
{
	if (!registry)
		registry.emplace();
	registry->insert_or_assign(layer->key(), layer);
}
}

bool checkMutilBarrier(int code)
{
	return stacked_kinds.has(code) || code == pTYPE_Element_Barrier;
}

LayerPtr pbufferData::insert(int key, const StartLayer& start)
{
	if (!start.settings)
		return insert(key, start.type);
	const LayerInfo info = readInfo(start.settings);
	return insert(key, start.type, &info);
}

LayerPtr pbufferData::insert(int key, int code, const LayerInfo* info)
{
	if (code == pTYPE_Element_Rabbit)
		return nullptr;

	const auto layer = std::make_shared<Layer>();
	layer->value = code;
	layer->row = getRowCol(key).row;
	layer->col = getRowCol(key).col;
	layer->hasInfo = info != nullptr;
	if (info)
		layer->info = *info;
	layer->info.type = code;

	if (fences.has(code) && combat_)
		combat_->mechanics.element_BarrierFlag = true;
	if (stacked_kinds.has(code))
	{
		if (const LayerPtr stack = getIsExist(key, code))
		{
			stack->eliminateNum = std::min(stack->eliminateNum + 1, highest_stack);
			showBarrierState(*stack);
			return stack;
		}
		layer->eliminateNum = 1;
	}
	if (code == pTYPE_Element_Barrier)
		layer->eliminateNum = barrier_hits;
	if (code == pTYPE_Element_ColorDoor)
		chooseDoorColour(*layer);

	store(key, layer);
	registerInBoard(key, layer);
	addBarrierNodes(*layer);
	return layer;
}

void pbufferData::chooseDoorColour(Layer& door)
{
	if (!combat_ || combat_->wayPoint == fixed_doors_level)
		return;
	std::vector<int> free = combat_->pool.normalElimimateSets;
	if (combat_->mechanics.elementColorDoorSet)
		for (const auto& [key, other] : *combat_->mechanics.elementColorDoorSet)
			std::erase(free, other->info.subType);
	if (!free.empty()) // else it keeps the colour that it has
		door.info.subType = free[randomUpTo(static_cast<int>(free.size())) - 1];
}

void pbufferData::registerInBoard(int key, const LayerPtr& layer)
{
	if (!combat_)
		return;
	Mechanics& mechanics = combat_->mechanics;
	LayerInfo& info = layer->info;
	switch (layer->value)
	{
	case pTYPE_NONE:
		enter(mechanics.elementNones, layer);
		break;
	case pTYPE_FENSE_DOWN:
	case pTYPE_FENSE_Left:
		pveAddFense(layer->cell(), layer->value);
		break;
	case pTYPE_JUMP_MONSTER:
	case pTYPE_JUMP_MONSTER2:
		mechanics.jumperMonsters.insert_or_assign(key, layer);
		mechanics.jumperMonsterFlag = true;
		break;
	case pTYPE_JUMP_MONSTER3:
		info.state = 1;
		info.lastState = 1;
		enter(mechanics.JumperMonster3Set, layer);
		if (!mechanics.JumperMonster3Info) // the first one's settings hold for all
		{
			mechanics.JumperMonster3Info = info;
			mechanics.JumperMonster3Info->currentstep = 0;
		}
		break;
	case pTYPE_Element_Poison:
		mechanics.poisonFlag = true;
		break;
	case pTYPE_Element_Shell2:
		enter(mechanics.elementShell2Set, layer);
		if (!mechanics.elementSll2markSet)
			mechanics.elementSll2markSet.emplace();
		break;
	case pTYPE_Element_ReScure:
		mechanics.isElementReScureFlag = true;
		if (!info.reScureTime)
		{
			info.reScureTime = cage_hits;
			info.reScureIndex = 0;
		}
		break;
	case pTYPE_Element_IceStorm:
		mechanics.isElementIceStormFlag = true;
		break;
	case pTYPE_Element_FlipDoor:
		enter(mechanics.elementFlipDoors, layer);
		break;
	case pTYPE_Element_UFO:
		if (!mechanics.elementUFO)
			mechanics.elementUFO.emplace();
		mechanics.elementUFO->add(layer->cell());
		break;
	case pTYPE_Element_SnowMan:
		if (info.subType == 1)
			enter(mechanics.elementSnowMan, layer);
		break;
	case pTYPE_Element_Light:
	case pTYPE_Element_Turbo:
	{
		if (!mechanics.elementTurboSet)
			mechanics.elementTurboSet.emplace();
		const bool light = layer->value == pTYPE_Element_Light;
		(light ? mechanics.elementTurboSet->light : mechanics.elementTurboSet->turbo)
			.insert_or_assign(key, layer);
		mechanics.isElementTurboFlag = true;
		for (const int point : info.points)
			layer->light.addObject({getRowCol(point).row, getRowCol(point).col});
		break;
	}
	case pTYPE_Element_ColorDoor:
		enter(mechanics.elementColorDoorSet, layer);
		break;
	case pTYPE_Locked_Door:
		if (!mechanics.elementLockedDoor)
			mechanics.elementLockedDoor.emplace();
		if (info.subType == 1)
			mechanics.elementLockedDoor->insert_or_assign(key, layer);
		else if (const LayerPtr door = getIsExist(info.pKey, pTYPE_Locked_Door))
			door->info.LockedDoor.insert_or_assign(key, layer);
		break;
	case pTYPE_WindBag:
		if (!info.windNum)
			info.windNum = wind_bag_hits;
		info.windIndex = 0;
		break;
	default:
		if (isMonsterPart(layer->value) && info.subType == 1)
			enter(mechanics.elementStarWarMonster, layer);
	}
}

LayerPtr pbufferData::remove(int key, int code, bool force)
{
	const LayerPtr layer = getIsExist(key, code);
	if (!layer)
		return nullptr;
	const auto taken = [&]
	{
		deleteBarrier(layer);
		return layer;
	};
	if (layer->eliminateNum > 0)
	{
		++layer->eliminateIndex;
		return layer->isUsedUp() ? taken() : layer;
	}

	LayerInfo& info = layer->info;
	switch (code)
	{
	case pTYPE_Element_Clouds:
	{
		const bool goes = info.subType == pTYPE_Element_Cloud_cloud1 ||
			info.subType == pTYPE_Element_Cloud_Stone1 || info.subType == pTYPE_Element_Cloud_Stone2;
		return goes ? taken() : layer;
	}
	case pTYPE_Element_ReScure:
		++info.reScureIndex;
		return nullptr;
	case pTYPE_WindBag:
		if (info.windIndex >= 0)
			++info.windIndex;
		return info.windIndex < 0 || info.windIndex > info.windNum ? nullptr : layer;
	case pTYPE_Element_Light:
		if (info.path && !PGameData.PassCondition)
			for (LayerInfo::LitPoint& point : *info.path)
				point.state = 1;
		return layer;
	case pTYPE_JUMP_MONSTER2:
		if (force)
			return taken();
		layer->isSeparate = true;
		return layer;
	case pTYPE_Element_IceStorm:
		if (force || info.eliminateIndex > info.eliminateNum)
			return taken();
		info.willProcess = true;
		return nullptr;
	case pTYPE_JUMP_MONSTER3:
		++info.state;
		return info.state >= monster_life ? taken() : layer;
	case pTYPE_Element_SnowMan:
		info.state = 1;
		return nullptr;
	case pTYPE_Locked_Door:
		return layer;
	case pType_Barrier_CNFill:
		++info.eliminateIndex;
		return layer;
	default:
		return isMonsterPart(code) ? layer : taken();
	}
}

LayerPtr pbufferData::getIsExist(int key, const LayerKinds& kinds) const
{
	if (has(key, kinds))
		for (const LayerPtr& layer : bufferData_[key])
			if (kinds.has(layer->value))
				return layer;
	return nullptr;
}

void pbufferData::store(int key, const LayerPtr& layer)
{
	bufferData_[key].insert(bufferData_[key].begin(), layer);
	kinds_[key].add(layer->value);
}

void pbufferData::recountKinds(int key)
{
	kinds_[key] = {};
	for (const LayerPtr& layer : bufferData_[key])
		kinds_[key].add(layer->value);
}

void pbufferData::deleteBarrier(const LayerPtr& layer)
{
	std::erase(bufferData_[layer->key()], layer);
	recountKinds(layer->key());
}

void pbufferData::exChageBarrier(const LayerPtr& layer, int to_key)
{
	deleteBarrier(layer);
	layer->row = getRowCol(to_key).row;
	layer->col = getRowCol(to_key).col;
	store(to_key, layer);
}

pbufferData::List pbufferData::deleteBarrierBykey(int key)
{
	List list = std::move(bufferData_[key]);
	bufferData_[key].clear();
	kinds_[key] = {};
	return list;
}

void pbufferData::changeBarrierBykey(const List& list, int new_key, int old_key)
{
	const List moved = list; // may be the very list that is dropped here
	deleteBarrierBykey(old_key);
	changeBarrierBykeyNoDelete(moved, new_key);
}

void pbufferData::changeBarrierBykeyDiff(const List& list, int new_key, int old_key)
{
	if (bufferData_[old_key].empty())
		return;
	const List moved = list;
	std::erase_if(bufferData_[old_key],
		[](const LayerPtr& layer)
		{ return layer->value != pTYPE_FENSE_Left && layer->value != pTYPE_FENSE_DOWN; });
	recountKinds(old_key);
	for (const LayerPtr& layer : moved)
	{
		layer->row = getRowCol(new_key).row;
		layer->col = getRowCol(new_key).col;
		store(new_key, layer);
	}
}

void pbufferData::changeBarrierBykeyNoDelete(const List& list, int new_key)
{
	bufferData_[new_key] = list;
	for (const LayerPtr& layer : bufferData_[new_key])
	{
		layer->row = getRowCol(new_key).row;
		layer->col = getRowCol(new_key).col;
	}
	recountKinds(new_key);
}

void pbufferData::deleteAllBarrier()
{
	for (const Cell cell : all_cells)
		for (const LayerPtr& layer : deleteBarrierBykey(cell.key()))
			removeBarrierNodes(*layer, false);
}

pbufferData pbufferData::copyInfo() const
{
	pbufferData copy = *this;
	copy.combat_ = nullptr;
	for (const Cell cell : all_cells)
		for (LayerPtr& layer : copy.bufferData_[cell])
			layer = std::make_shared<Layer>(*layer);
	return copy;
}

void pbufferData::printArrayInfo() const
{
	for (const Cell cell : all_cells)
		for (const LayerPtr& layer : bufferData_[cell])
			dlog("layer", cell.key(), layer->value);
}

namespace
{
void moveRegistered(pCombat& board, LayersByCell& registry, Cell from, Cell to)
{
	const auto found = registry.find(from.key());
	if (from == to || found == registry.end())
		return;
	const LayerPtr layer = found->second;
	registry.erase(found);
	board.buffData.exChageBarrier(layer, to.key());
	registry.insert_or_assign(to.key(), layer);
}
}

void freshJumperMonsterInfo(pCombat& board, Cell from, Cell to)
{
	moveRegistered(board, board.mechanics.jumperMonsters, from, to);
}

void refreshSwallowMonsterInfo(pCombat& board, Cell from, Cell to)
{
	if (board.mechanics.JumperMonster3Set)
		moveRegistered(board, *board.mechanics.JumperMonster3Set, from, to);
}

void freshElementUFOInfo(pCombat& board, Cell from, Cell to)
{
	std::optional<CellSet>& ufos = board.mechanics.elementUFO;
	const LayerPtr ufo = board.buffData.getIsExist(from.key(), pTYPE_Element_UFO);
	if (!ufos || from == to || !ufo)
		return;
	board.buffData.exChageBarrier(ufo, to.key());
	ufos->remove(from);
	ufos->add(to);
}

void freshElementSll2markSet(pCombat& board, Cell from, Cell to)
{
	std::optional<LayersByCell>& marks = board.mechanics.elementSll2markSet;
	if (!marks || from == to || !marks->contains(from.key()))
		return;
	const LayerPtr flower = marks->extract(from.key()).mapped();
	flower->info.marked = to;
	marks->insert_or_assign(to.key(), flower);
}

void changeFreshElementUFOInfo(pCombat& board, Cell one, Cell other)
{
	const bool ufo_on_one = board.buffData.has(one, pTYPE_Element_UFO);
	if (ufo_on_one != board.buffData.has(other, pTYPE_Element_UFO))
		freshElementUFOInfo(board, ufo_on_one ? one : other, ufo_on_one ? other : one);

	if (!board.mechanics.elementSll2markSet)
		return;
	LayersByCell& marks = *board.mechanics.elementSll2markSet;
	auto mark_of_one = marks.extract(one.key());
	freshElementSll2markSet(board, other, one);
	if (mark_of_one)
	{
		mark_of_one.mapped()->info.marked = other;
		marks.insert_or_assign(other.key(), mark_of_one.mapped());
	}
}

void clearShell2Element(pCombat& board, Cell cell)
{
	if (!board.mechanics.elementSll2markSet)
		return;
	if (const auto mark = board.mechanics.elementSll2markSet->extract(cell.key()))
	{
		mark.mapped()->info.Index = 0;
		mark.mapped()->info.marked = {};
	}
}
