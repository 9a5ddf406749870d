// What each kind of layer does: one row a kind. Falls, matches, blows, boosters, scores and the level reader
// all ask here, so no rule keeps a list of obstacles of its own. docs/obstacles.md has the whole recipe.
#pragma once

#include "board/codes.h"
#include "board/layers.h"

#include <algorithm>
#include <array>
#include <cstdint>

namespace layer_trait
{
using Traits = std::uint32_t;

// --- Its cell's piece.
constexpr Traits starts_empty = 1 << 0; // the start board deals no piece here
constexpr Traits hides_piece = 1 << 1;  // the piece takes part in no match
constexpr Traits buries_piece = 1 << 2; // it can come over a piece, which the search for moves must then skip
constexpr Traits fixes_piece = 1 << 3;  // the piece cannot be picked or swapped
constexpr Traits covers_piece = 1 << 4; // creatures that pick a victim pass the piece over
constexpr Traits rides = 1 << 5;        // it belongs to the piece, and moves with it

// --- Falls.
constexpr Traits stops_arrival = 1 << 6;     // no piece lands here
constexpr Traits stops_drop = 1 << 7;        // nothing falls out of the cell or through it ...
constexpr Traits stops_portal_drop = 1 << 8; // ... nor into its portal
constexpr Traits stops_slide = 1 << 9;       // nothing slides sideways out of the cell

// --- Blows that hit it though they clear no piece there. River monsters are hurt by rules of their own.
constexpr Traits feels_beam = 1 << 10; // of a stripe; also a wrapped piece's blast, the hammer, the wind
constexpr Traits feels_two_wrapped = 1 << 11;
constexpr Traits feels_two_bombs = 1 << 12;
constexpr Traits shields_from_two_bombs = 1 << 13; // it feels them, and a piece under it stays
constexpr Traits feels_bomb_beside = 1 << 14;      // a colour bomb takes a piece next to it
constexpr Traits stacks = 1 << 15;                 // put again, it grows thicker by one hit

// --- Boosters.
constexpr Traits worth_a_hammer = 1 << 16; // also where no piece lies
constexpr Traits refuses_hammer = 1 << 17;
constexpr Traits refuses_magic = 1 << 18; // wand and power magic

// --- Other creatures.
constexpr Traits draws_wind = 1 << 19;         // wind bags aim at it
constexpr Traits stops_boat = 1 << 20;         // the dragon boat halts before it
constexpr Traits shelters_from_hail = 1 << 21; // an ice storm that bursts spares the cell
constexpr Traits outside_flip_door = 1 << 22;  // it stays when the door on its cell shuts
constexpr Traits bound_to_cell = 1 << 23;      // a level may not put it on a moving road

// --- Level file and view.
constexpr Traits comes_with_mode = 1 << 24; // a level cannot name it in `pBuffData`
constexpr Traits has_no_look = 1 << 25;     // no row among the layers of board_view/obstacles/looks.cpp

// --- What often goes together.
constexpr Traits solid = stops_arrival | stops_drop | stops_portal_drop | stops_slide | fixes_piece;
constexpr Traits fills_cell = solid | starts_empty | hides_piece; // it stands in place of a piece
constexpr Traits feels_blasts = feels_beam | feels_two_wrapped;
constexpr Traits refuses_boosters = refuses_hammer | refuses_magic;
constexpr Traits jumps = rides | hides_piece | buries_piece | fixes_piece | feels_blasts |
	shields_from_two_bombs | draws_wind | stops_boat;
constexpr Traits river_monster = fills_cell | refuses_boosters | comes_with_mode;

// Of several layers on one cell only one takes a hit: that with the lowest turn.
constexpr int never = 0;

struct LayerKind
{
	// No part has a default: a row that leaves one out does not compile.
	constexpr LayerKind(int its_code, int on_cell, int beside, int its_points, Traits its_traits)
		: code(its_code), turn_on_cell(on_cell), turn_beside(beside), points(its_points), traits(its_traits)
	{
	}

	int code;
	int turn_on_cell; // when a match or a blow reaches its own cell
	int turn_beside;  // when a plain match lies next to it
	int points;       // for a hit, times the step of the cascade
	Traits traits;
};

// clang-format off
constexpr LayerKind layer_kinds[] = {
	// code                      on cell beside points  traits
	{pTYPE_JUMP_MONSTER,         1,      1,     100,    jumps},
	{pTYPE_JUMP_MONSTER2,        2,      never, 100,    jumps},
	{pTYPE_Element_SnowMan,      3,      2,     100,    fills_cell | feels_blasts | shields_from_two_bombs |
		worth_a_hammer | refuses_magic | bound_to_cell},
	{pBuffer_TYPE_IceCube,       4,      4,     100,    fills_cell | buries_piece | stacks | feels_blasts |
		feels_two_bombs | worth_a_hammer | draws_wind | stops_boat},
	{pTYPE_Element_Clouds,       5,      3,     100,    solid | covers_piece | feels_blasts |
		shields_from_two_bombs | feels_bomb_beside | worth_a_hammer},
	{pTYPE_Element_Poison,       6,      5,     100,    (fills_cell & ~stops_slide) | buries_piece |
		feels_blasts | feels_two_bombs | feels_bomb_beside | worth_a_hammer | draws_wind | stops_boat},
	{pBuffer_TYPE_Freeze,        7,      never, 100,    solid | covers_piece | shields_from_two_bombs |
		draws_wind | stops_boat | shelters_from_hail},
	{pBuffer_TYPE_Frost,         8,      never, 1000,   covers_piece},
	{pTYPE_Element_Barrier,      9,      6,     100,    fills_cell | buries_piece | feels_blasts |
		shields_from_two_bombs | worth_a_hammer},
	{pTYPE_JUMP_MONSTER3,        10,     9,     100,    jumps | stops_arrival | stops_slide | worth_a_hammer |
		refuses_magic},
	{pTYPE_Locked_Door,          11,     never, 100,    fills_cell | buries_piece | feels_blasts |
		feels_two_bombs | stops_boat | bound_to_cell},
	{pTYPE_Element_Reclaim,      12,     never, 1000,   stacks | feels_two_bombs | worth_a_hammer |
		shelters_from_hail},
	{pTYPE_Element_Light,        13,     never, 0,      bound_to_cell},
	{pTYPE_Element_ReScure,      14,     7,     100,    fills_cell | feels_blasts | feels_two_bombs |
		worth_a_hammer},
	{pTYPE_Element_IceStorm,     15,     8,     100,    fills_cell | feels_beam | worth_a_hammer},
	{pType_Monster_IceCube,      16,     10,    100,    river_monster},
	{pType_Monster_Freeze,       17,     11,    100,    river_monster},
	{pType_Monster_Poison,       18,     12,    100,    river_monster},
	{pType_Monster_Jump,         19,     13,    100,    river_monster},
	{pType_Monster_Crystal,      20,     14,    100,    river_monster},
	{pType_Monster_Barrier,      21,     15,    100,    river_monster},
	{pType_Monster_Swallow,      22,     16,    100,    river_monster},
	{pTYPE_WindBag,              23,     17,    100,    fills_cell | feels_blasts | shields_from_two_bombs |
		worth_a_hammer | refuses_magic},

	// A match that reaches over a fence hits it.
	{pTYPE_Element_Barrier_DOWN, never,  never, 100,    stacks | outside_flip_door},
	{pTYPE_Element_Barrie_Left,  never,  never, 100,    stacks | outside_flip_door},

	// Creatures that take no hit.
	{pTYPE_Element_Shell,        never,  never, 0,      solid | covers_piece | refuses_boosters |
		shelters_from_hail | has_no_look},
	{pTYPE_Element_Shell2,       never,  never, 100,    solid | starts_empty | refuses_boosters |
		shelters_from_hail | bound_to_cell},
	{pTYPE_Element_PosionFrog,   never,  never, 0,      (solid & ~fixes_piece) | feels_two_bombs |
		refuses_boosters | shelters_from_hail},
	{pTYPE_Element_ColorDoor,    never,  never, 0,      (solid & ~stops_portal_drop) | starts_empty |
		shelters_from_hail | bound_to_cell},
	{pTYPE_Element_FlipDoor,     never,  never, 0,      outside_flip_door}, // shut: see `isFlipDoorClosed`
	{pTYPE_Element_UFO,          never,  never, 0,      rides | refuses_boosters | shelters_from_hail},
	{pTYPE_Element_Turbo,        never,  never, 0,      fills_cell | refuses_boosters | bound_to_cell},
	{pType_Barrier_CNFill,       never,  never, 0,      starts_empty | stops_arrival | stops_slide |
		fixes_piece | comes_with_mode | has_no_look},

	// The ground.
	{pTYPE_WALL,                 never,  never, 0,      fills_cell | refuses_boosters | outside_flip_door |
		bound_to_cell | has_no_look},
	{pTYPE_HELL,                 never,  never, 0,      (fills_cell & ~stops_drop & ~stops_portal_drop) |
		refuses_boosters | outside_flip_door | bound_to_cell | has_no_look},
	{pTYPE_HOLL,                 never,  never, 0,      solid | starts_empty | bound_to_cell | has_no_look},
	{pTYPE_NONE,                 never,  never, 0,      starts_empty | stops_arrival | has_no_look},
	{pTYPE_FENSE_DOWN,           never,  never, 0,      outside_flip_door | has_no_look},
	{pTYPE_FENSE_Left,           never,  never, 0,      outside_flip_door | has_no_look},
	{pTYPE_FENSE,                never,  never, 0,      has_no_look},
	{pTYPE_Mark,                 never,  never, 0,      has_no_look},

	// Kinds of pieces, which a level file may name among a cell's layers.
	{pTYPE_Element_Crystal,      never,  never, 0,      feels_two_bombs | worth_a_hammer | has_no_look},
	{pTYPE_Element_TempItem,     never,  never, 0,      has_no_look},
	{pTYPE_Element_Ball_Step,    never,  never, 0,      has_no_look},
	{pTYPE_Element_Bomb_Barrier, never,  never, 0,      has_no_look},
	{pTYPE_Element_Rabbit,       never,  never, 0,      has_no_look},
	{pBuffer_TYPE_Toy1,          never,  never, 0,      has_no_look},
};
// clang-format on
}
using layer_trait::layer_kinds;
using layer_trait::LayerKind;

// None for a code that is no kind of layer.
constexpr const LayerKind* layerKind(int code)
{
	const auto found = std::ranges::find(layer_kinds, code, &LayerKind::code);
	return found == std::end(layer_kinds) ? nullptr : found;
}

constexpr bool hasLayerRow(int code)
{
	return std::ranges::count(layer_kinds, code, &LayerKind::code) == 1;
}

// The kinds with this trait, worked out by the compiler.
consteval LayerKinds layersThat(layer_trait::Traits trait)
{
	LayerKinds kinds;
	for (const LayerKind& kind : layer_kinds)
		if (kind.traits & trait)
			kinds.add(kind.code);
	return kinds;
}

// The kinds that have a turn in this column.
constexpr LayerKinds layersHit(int LayerKind::* turn)
{
	LayerKinds kinds;
	for (const LayerKind& kind : layer_kinds)
		if (kind.*turn != layer_trait::never)
			kinds.add(kind.code);
	return kinds;
}
