// How each creature looks: as a layer on a cell, or as a piece. The creature's own file defines its look, and
// `looks.cpp` has a row for it; whatever a look leaves out has a default.
#pragma once

#include "board/board.h"
#include "board_view/layer_nodes.h"
#include "board_view/pieces.h"

const LayerLook& layerLook(int code); // an empty one for kinds that are not seen
PieceLook pieceLook(const nodeInfo& piece);

extern const LayerLook freeze_look, ice_cube_look, frost_look, crate_look, mud_look, lower_fence_look,
	left_fence_look;
extern const LayerLook cage_look;
extern const LayerLook cloud_look;
extern const LayerLook colour_door_look;
extern const LayerLook flip_door_look;
extern const LayerLook flower_look;
extern const LayerLook ice_storm_look;
extern const LayerLook jumper_look, splitting_jumper_look;
extern const LayerLook locked_door_look;
extern const LayerLook poison_look, poison_frog_look;
extern const LayerLook snowman_look;
extern const LayerLook star_war_monster_look;
extern const LayerLook swallow_monster_look;
extern const LayerLook turbo_look, light_look;
extern const LayerLook ufo_craft_look;
extern const LayerLook wind_bag_look;

PieceLook bombPiece(const nodeInfo& piece);
PieceLook coinMonsterPiece(const nodeInfo& piece);
PieceLook crystalPiece(const nodeInfo& piece);
PieceLook disguisedPiece(const nodeInfo& piece);
PieceLook flowerPiece(const nodeInfo& piece);
PieceLook rabbitPiece(const nodeInfo& piece);
PieceLook roadMonsterPiece(const nodeInfo& piece);
PieceLook shellPiece(const nodeInfo& piece);
PieceLook stepBallPiece(const nodeInfo& piece);
PieceLook swallowMonsterPiece(const nodeInfo& piece);
PieceLook ufoPiece(const nodeInfo& piece);
