// The flower, and the mark on the piece that it waits for.
#include "board/obstacles/flower.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"

namespace
{
std::string shut(const Layer&)
{
	return "Timeline2";
}
}

const LayerLook flower_look{.layout = "Element16.2", .offset = {0, -16}, .z = 100, .rest = shut};

// It closes around its animal as a shell does.
PieceLook flowerPiece(const nodeInfo& piece)
{
	PieceLook look = shellPiece(piece);
	look.layout = flower_look.layout;
	return look;
}

void playFlowerIntro(const std::vector<LayerPtr>& flowers, Done done)
{
	constexpr double intro_seconds = 2.433;
	for (const LayerPtr& flower : flowers)
		showBarrierState(*flower);
	later(intro_seconds, std::move(done));
}

void reSetShell2ElementAnimate(nodeInfo& cell)
{
	createPVECrystalView(cell);
}
