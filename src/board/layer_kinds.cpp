// What the compiler checks of the table of layer kinds.
#include "board/layer_kinds.h"

namespace
{
using namespace layer_trait;

constexpr bool hasOneRow(const LayerKind& kind)
{
	return hasLayerRow(kind.code);
}
static_assert(std::ranges::all_of(layer_kinds, hasOneRow), "a code has two rows");

constexpr bool fitsTheStore(const LayerKind& kind)
{
	return kind.code >= -LayerKinds::lowest && kind.code < 128 - LayerKinds::lowest;
}
static_assert(std::ranges::all_of(layer_kinds, fitsTheStore), "the layer store holds codes from -8 to 119");

constexpr bool hasTurnsOfItsOwn(const LayerKind& kind)
{
	for (const LayerKind& other : layer_kinds)
		if (other.code != kind.code &&
			((kind.turn_on_cell != never && kind.turn_on_cell == other.turn_on_cell) ||
				(kind.turn_beside != never && kind.turn_beside == other.turn_beside)))
			return false;
	return true;
}
static_assert(std::ranges::all_of(layer_kinds, hasTurnsOfItsOwn), "two kinds have the same turn");

constexpr bool takesWhatItFeels(const LayerKind& kind)
{
	return !(kind.traits & feels_blasts) || kind.turn_on_cell != never;
}
static_assert(
	std::ranges::all_of(layer_kinds, takesWhatItFeels), "what feels a blow needs a turn on its cell");

constexpr bool answersBeamAndHammer(const LayerKind& kind)
{
	if (kind.turn_beside == never || isMonsterPart(kind.code))
		return true;
	return (kind.traits & feels_beam) && (kind.traits & (rides | worth_a_hammer | refuses_hammer));
}
static_assert(std::ranges::all_of(layer_kinds, answersBeamAndHammer),
	"what a match beside it hits feels a beam too, and either is worth a hammer or refuses it");
}
