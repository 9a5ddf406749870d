#include "board/obstacles/creatures.h"

#include "board/layer_kinds.h"
#include "board/obstacles/cage.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/flip_door.h"
#include "board/obstacles/flower.h"
#include "board/obstacles/ice_storm.h"
#include "board/obstacles/jumper.h"
#include "board/obstacles/locked_door.h"
#include "board/obstacles/rabbit.h"
#include "board/obstacles/snowman.h"
#include "board/obstacles/swallow_monster.h"
#include "board/obstacles/turbo.h"
#include "board/obstacles/ufo.h"
#include "board/obstacles/wind_bag.h"

namespace
{
template <class Record>
LayerInfo defaults()
{
	return Record{};
}

struct Creature
{
	int code;
	LayerInfo (*record)() = nullptr;                 // what a layer of this kind keeps, as it begins
	LayerInfo (*read)(const Field& entry) = nullptr; // null: a level puts it by its code alone
	HitResult (*hit)(Layer& layer) = nullptr;        // null: the first hit removes it, or none does
	void (*prepare)(pCombat& board, Layer& layer) = nullptr;
};

constexpr Creature creatures[] = {
	{pTYPE_Element_Shell2, defaults<Flower>, readFlower},
	{pTYPE_Element_Clouds, defaults<Cloud>, readCloud, hitCloud},
	{pTYPE_Element_ReScure, defaults<Cage>, readCage, hitCage},
	{pTYPE_Element_IceStorm, defaults<IceStorm>, readIceStorm, hitIceStorm},
	{pTYPE_Element_FlipDoor, defaults<FlipDoor>, readFlipDoor},
	{pTYPE_Element_UFO, defaults<UFO>, readUFO},
	{pTYPE_Element_SnowMan, defaults<Snowman>, readSnowman, hitSnowman},
	{pTYPE_JUMP_MONSTER2, defaults<SplittingJumper>, nullptr, hitSplittingJumper},
	{pTYPE_JUMP_MONSTER3, defaults<SwallowMonster>, readSwallowMonster, hitSwallowMonster,
		prepareSwallowMonster},
	{pTYPE_Element_Light, defaults<Light>, readLight, hitLight},
	{pTYPE_Element_Turbo, defaults<Turbo>, readTurbo},
	{pTYPE_Element_Rabbit, defaults<Rabbit>, readRabbit},
	{pTYPE_Element_ColorDoor, defaults<ColourDoor>, readColourDoor, nullptr, prepareColourDoor},
	{pTYPE_Locked_Door, defaults<LockedDoor>, readLockedDoor},
	{pTYPE_WindBag, defaults<WindBag>, readWindBag, hitWindBag},
};
static_assert(std::ranges::all_of(creatures, hasLayerRow, &Creature::code), "see board/layer_kinds.h");

// No hit removes these.
constexpr LayerKinds outlast_hits = monster_parts | LayerKinds{pTYPE_Locked_Door, pType_Barrier_CNFill};

// With no functions for a kind that has no row.
Creature creature(int code)
{
	const auto found = std::ranges::find(creatures, code, &Creature::code);
	return found == std::end(creatures) ? Creature{code} : *found;
}
}

LayerInfo newRecord(int code)
{
	const auto record = creature(code).record;
	return record ? record() : LayerInfo{};
}

LayerInfo readCreature(int code, const Field& entry)
{
	const auto read = creature(code).read;
	if (read && !entry.isRecord())
		entry.refuse("layer " + std::to_string(code) + " is a record with its settings");
	return read ? read(entry) : LayerInfo{};
}

void prepareCreature(pCombat& board, Layer& layer)
{
	if (const auto prepare = creature(layer.value).prepare)
		prepare(board, layer);
}

HitResult hitCreature(Layer& layer)
{
	if (const auto hit = creature(layer.value).hit)
		return hit(layer);
	return outlast_hits.has(layer.value) ? HitResult::shown : HitResult::removed;
}
