#include "board_view/obstacles/looks.h"

#include "board/layer_kinds.h"

namespace
{
constexpr struct
{
	LayerKinds codes;
	const LayerLook* look;
} layers[] = {
	{{pBuffer_TYPE_Freeze}, &freeze_look},
	{{pBuffer_TYPE_IceCube}, &ice_cube_look},
	{{pBuffer_TYPE_Frost}, &frost_look},
	{{pTYPE_Element_Barrier}, &crate_look},
	{{pTYPE_Element_Reclaim}, &mud_look},
	{{pTYPE_Element_Barrier_DOWN}, &lower_fence_look},
	{{pTYPE_Element_Barrie_Left}, &left_fence_look},
	{{pTYPE_Element_ReScure}, &cage_look},
	{{pTYPE_Element_Clouds}, &cloud_look},
	{{pTYPE_Element_ColorDoor}, &colour_door_look},
	{{pTYPE_Element_FlipDoor}, &flip_door_look},
	{{pTYPE_Element_Shell2}, &flower_look},
	{{pTYPE_Element_IceStorm}, &ice_storm_look},
	{{pTYPE_JUMP_MONSTER}, &jumper_look},
	{{pTYPE_JUMP_MONSTER2}, &splitting_jumper_look},
	{{pTYPE_Locked_Door}, &locked_door_look},
	{{pTYPE_Element_Poison}, &poison_look},
	{{pTYPE_Element_PosionFrog}, &poison_frog_look},
	{{pTYPE_Element_SnowMan}, &snowman_look},
	{monster_parts, &star_war_monster_look},
	{{pTYPE_JUMP_MONSTER3}, &swallow_monster_look},
	{{pTYPE_Element_Turbo}, &turbo_look},
	{{pTYPE_Element_Light}, &light_look},
	{{pTYPE_Element_UFO}, &ufo_craft_look},
	{{pTYPE_WindBag}, &wind_bag_look},
};

constexpr bool looksMatchKinds()
{
	LayerKinds drawn;
	for (const auto& row : layers)
		drawn = drawn | row.codes;
	for (int code = -LayerKinds::lowest; code < 128 - LayerKinds::lowest; ++code)
		if (drawn.has(code) != (hasLayerRow(code) && !layersThat(layer_trait::has_no_look).has(code)))
			return false;
	return true;
}
static_assert(looksMatchKinds(), "a kind of layer has a row both here and in board/layer_kinds.h");

// By the code of a piece that has no colour, else by what the animal is or carries.
constexpr struct
{
	int kind;
	PieceLook (*look)(const nodeInfo&);
} pieces[] = {
	{pTYPE_Element_Bomb_Barrier, bombPiece},
	{pType_Barrier_RewardCoin, coinMonsterPiece},
	{pTYPE_Element_Crystal, crystalPiece},
	{pTYPE_Element_DISGUISE, disguisedPiece},
	{pTYPE_Element_Shell2, flowerPiece},
	{pTYPE_Element_Rabbit, rabbitPiece},
	{pType_Barrier_CNFill, roadMonsterPiece},
	{pTYPE_Element_Shell, shellPiece},
	{pTYPE_Element_Ball_Step, stepBallPiece},
	{pTYPE_JUMP_MONSTER3, swallowMonsterPiece},
	{pTYPE_Element_UFO, ufoPiece},
};

// An egg or a booster hides whatever else the piece is.
int kindOf(const nodeInfo& piece)
{
	if (piece.iconIndex < 1 || piece.iconIndex > pNormalMax_ICON)
		return piece.iconIndex;
	if (piece.eggFlag || piece.tempItem)
		return pTYPE_NONE;
	return piece.isDisguise ? pTYPE_Element_DISGUISE : piece.subType;
}
}

const LayerLook& layerLook(int code)
{
	static constexpr LayerLook unseen;
	for (const auto& row : layers)
		if (row.codes.has(code))
			return *row.look;
	return unseen;
}

PieceLook pieceLook(const nodeInfo& piece)
{
	const int kind = kindOf(piece);
	for (const auto& row : pieces)
		if (row.kind == kind)
			return row.look(piece);
	return everydayPiece(piece);
}
