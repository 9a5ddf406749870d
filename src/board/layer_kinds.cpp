// What the compiler checks of the table of layer kinds.
#include "board/layer_kinds.h"

namespace
{
using namespace layer_trait;

constexpr bool everyKind(bool (*holds)(const LayerKind&))
{
	return std::ranges::all_of(layer_kinds, holds);
}

constexpr bool hasTurnOfItsOwn(const LayerKind& kind, int LayerKind::*turn)
{
	return kind.*turn == never || std::ranges::count(layer_kinds, kind.*turn, turn) == 1;
}

static_assert(everyKind([](const LayerKind& kind) { return hasLayerRow(kind.code); }), "a code has two rows");

static_assert(everyKind([](const LayerKind& kind)
				  { return kind.code >= -LayerKinds::lowest && kind.code < 128 - LayerKinds::lowest; }),
	"the layer store holds codes from -8 to 119");

static_assert(everyKind(
				  [](const LayerKind& kind)
				  {
					  return hasTurnOfItsOwn(kind, &LayerKind::turn_on_cell) &&
						  hasTurnOfItsOwn(kind, &LayerKind::turn_beside);
				  }),
	"two kinds have the same turn");

static_assert(everyKind([](const LayerKind& kind)
				  { return !(kind.traits & feels_blasts) || kind.turn_on_cell != never; }),
	"a kind that feels a blow needs a turn on its own cell");

static_assert(
	everyKind([](const LayerKind& kind)
		{ return kind.turn_beside == never || isMonsterPart(kind.code) || (kind.traits & feels_beam); }),
	"what a match beside it hits must feel a beam too");

static_assert(
	everyKind([](const LayerKind& kind)
		{ return kind.turn_beside == never || (kind.traits & (rides | worth_a_hammer | refuses_hammer)); }),
	"say whether the hammer strikes this obstacle or refuses it");
}
