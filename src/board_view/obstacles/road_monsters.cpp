// Those who march along the road show how many hits they take.
#include "board_view/obstacles/looks.h"

namespace
{
constexpr int before_neighbours = 3;
constexpr Point coin_lower{0, -10};
constexpr const char* monsters[] = {
	"", "Element45.1", "Element45.2", "Element45.3", "Element45.4", "Element45.5", "Element45.6"};

void showHits(Node& monster, const nodeInfo& piece)
{
	showNumber(monster, piece.RMCount + 1);
}

void dressCoin(Node& monster, const nodeInfo& piece)
{
	showAnimal(monster, piece);
	showHits(monster, piece);
}
}

PieceLook roadMonsterPiece(const nodeInfo& piece)
{
	return {
		.layout = monsters[piece.iconIndex], .rest = "Timeline1", .z = before_neighbours, .dress = showHits};
}

PieceLook coinMonsterPiece(const nodeInfo& piece)
{
	return {.layout = "Element41",
		.rest = numbered("Gold", piece.iconIndex),
		.z = before_neighbours,
		.offset = coin_lower,
		.dress = dressCoin};
}
