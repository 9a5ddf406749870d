#include "board/layers.h"

#include "board/layer_kinds.h"
#include "board/level.h"
#include "board/obstacles/creatures.h"
#include "board/view.h"

#include <algorithm>

namespace
{
constexpr int highest_stack = 5;
constexpr LayerKinds stacked_kinds = layersThat(layer_trait::stacks);
constexpr LayerKinds taken_by_force{pTYPE_JUMP_MONSTER2, pTYPE_Element_IceStorm};

// Of a new layer. 0 for the kinds that do not count.
int hitsNeeded(int code)
{
	return code == pTYPE_Element_Barrier ? 3 : stacked_kinds.has(code) ? 1 : 0;
}

HitResult hitOnce(Layer& layer)
{
	if (layer.eliminateNum == 0)
		return hitCreature(layer);
	++layer.eliminateIndex;
	return layer.isUsedUp() ? HitResult::removed : HitResult::shown;
}
}

bool checkMutilBarrier(int code)
{
	return hitsNeeded(code) > 0;
}

LayerPtr pbufferData::insert(int key, const StartLayer& start)
{
	return insert(key, start.type, start.info);
}

LayerPtr pbufferData::insert(int key, int code, LayerInfo info)
{
	if (code == pTYPE_Element_Rabbit)
		return nullptr;

	if (const LayerPtr stack = stacked_kinds.has(code) ? getIsExist(key, code) : nullptr)
	{
		stack->eliminateNum = std::min(stack->eliminateNum + 1, highest_stack);
		showBarrierState(*stack);
		return stack;
	}

	const auto layer = std::make_shared<Layer>();
	layer->value = code;
	layer->row = getRowCol(key).row;
	layer->col = getRowCol(key).col;
	layer->info = info.isEmpty() ? newRecord(code) : std::move(info);
	layer->eliminateNum = hitsNeeded(code);
	if (combat_)
		prepareCreature(*combat_, *layer);

	store(key, layer);
	if (code == pTYPE_FENSE_DOWN || code == pTYPE_FENSE_Left)
		pveAddFense(layer->cell(), code);
	addBarrierNodes(*layer);
	return layer;
}

LayerPtr pbufferData::remove(int key, int code, bool force)
{
	const LayerPtr layer = getIsExist(key, code);
	if (!layer)
		return nullptr;
	const HitResult result = force && taken_by_force.has(code) ? HitResult::removed : hitOnce(*layer);
	if (result == HitResult::removed)
		deleteBarrier(layer);
	return result == HitResult::hidden ? nullptr : layer;
}

LayerPtr pbufferData::getIsExist(int key, const LayerKinds& kinds) const
{
	if (has(key, kinds))
		for (const LayerPtr& layer : bufferData_[key])
			if (kinds.has(layer->value))
				return layer;
	return nullptr;
}

CellSet pbufferData::cellsWith(const LayerKinds& kinds) const
{
	CellSet cells;
	kinds.forEach([&](int code) { cells.add(cells_with_[code + LayerKinds::lowest]); });
	return cells;
}

pbufferData::List pbufferData::all(const LayerKinds& kinds) const
{
	List found;
	for (const Cell cell : cellsWith(kinds))
		for (const LayerPtr& layer : bufferData_[cell])
			if (kinds.has(layer->value))
				found.push_back(layer);
	return found;
}

bool pbufferData::holds(const LayerPtr& layer) const
{
	const List& list = bufferData_[layer->key()];
	return std::find(list.begin(), list.end(), layer) != list.end();
}

void pbufferData::store(int key, const LayerPtr& layer)
{
	bufferData_[key].insert(bufferData_[key].begin(), layer);
	recountKinds(key);
}

void pbufferData::recountKinds(int key)
{
	const Cell cell = getRowCol(key);
	kinds_[key].forEach([&](int code) { cells_with_[code + LayerKinds::lowest].remove(cell); });
	kinds_[key] = {};
	for (const LayerPtr& layer : bufferData_[key])
	{
		kinds_[key].add(layer->value);
		cells_with_[layer->value + LayerKinds::lowest].add(cell);
	}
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
	recountKinds(key);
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
	std::erase_if(bufferData_[old_key], [](const LayerPtr& layer)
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
