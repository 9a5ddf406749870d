// The flower, and the mark on the piece that it waits for.
#include "board/obstacles/flower.h"
#include "board_view/places.h"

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
