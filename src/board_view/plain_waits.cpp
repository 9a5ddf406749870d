// Special obstacles of later levels are not drawn in motion yet: the board waits as long as they will take,
// then the records are drawn as they are.
#include "board/view.h"
#include "board_view/places.h"

#include <cstdlib>

namespace
{
constexpr double banner = 1.2;

void redraw(nodeInfo& cell)
{
	if (cell.hasPiece())
		createPVECrystalView(cell);
}

void redraw(const LayerPtr& layer)
{
	if (layer && layer->node)
	{
		removeBarrierNodes(*layer, false);
		addBarrierNodes(*layer);
	}
}
}

void playUFOIntro(const std::vector<LayerPtr>&, Done done)
{
	later(2.7, std::move(done));
}

void playFlowerIntro(const std::vector<LayerPtr>&, Done done)
{
	later(1.833 + 0.6, std::move(done));
}

void pveJumperMonstersAnimation(const std::vector<LayerMove>& hops, Done then)
{
	for (const LayerMove& hop : hops)
		redraw(hop.layer);
	later(0.6, std::move(then));
}

void playMonsterSwallowAnimation(const LayerMove&, Handle<Node>, Done done)
{
	later(1.5, std::move(done));
}

void lockNodeInfoByShell2(nodeInfo& cell, int)
{
	redraw(cell);
}

void setlockStepNodeInfoByShell2(nodeInfo&, int) {}

void reSetShell2ElementAnimate(nodeInfo& cell)
{
	redraw(cell);
}

void playSwallowNodeInfoAnimation(const LayerPtr&, Cell, Done eaten)
{
	later(0.6333, std::move(eaten));
}

void playDisguiseAnimation(nodeInfo& cell, Done changed)
{
	redraw(cell);
	later(0.4, std::move(changed));
}

void playPosionFlogAnimation(const LayerPtr&, Cell, Done eaten)
{
	later(0.8, std::move(eaten));
}

void playLockedDoorOpenAnimation(const LayerPtr&, const std::vector<LayerPtr>&) {}

void playFilpDoorEndAnimation(const LayerPtr& door, bool animated, Done closed)
{
	redraw(door);
	later(animated ? 1 : 0, std::move(closed));
}

void playFilpDoorOpenAnimation(const LayerPtr& door, bool animated, Done opened)
{
	redraw(door);
	later(animated ? 1.5 : 0, std::move(opened));
}

void randomPutInRabbitElement(nodeInfo& cell)
{
	redraw(cell);
}

void elementRabbitMoveUp(nodeInfo& cell, Cell)
{
	redraw(cell);
}

void elementNormalMoveDown(nodeInfo& cell, Cell)
{
	redraw(cell);
}

void rabbitMoveToEnd(nodeInfo&, Done left)
{
	later(2.7, std::move(left));
}

void playWindBagAnimation(const LayerPtr&, const std::vector<Cell>&, Done done)
{
	later(1, std::move(done));
}

void playSnowManDestroyBarrierAnimation(const LayerPtr&, const std::vector<SmashedCell>&, Done done)
{
	later(0.6333, std::move(done));
}

void cloundsMoveUpRows(int rows, Done done)
{
	later(0.3 * rows, std::move(done));
}

void createSWMonster(int, int, Done arrived)
{
	later(1, std::move(arrived));
}

void playSWMonsterHit(Cell, int, Done hit)
{
	later(0.6, std::move(hit));
}

void playSWMonsterDeath() {}

void bigRoadMonsterAttack(const std::vector<Cell>& targets, std::function<void(Cell)> struck, Done done)
{
	double time = 0.5;
	for (const Cell cell : targets)
	{
		later(time, [=] { struck(cell); });
		time += 0.5;
	}
	later(time, std::move(done));
}

void playStarWarMonsterBloodAnimation(const LayerPtr&, int) {}
void playStarWarMonsterAnimation(const LayerPtr&) {}

void playRoadMonsterMoveAnimation(int from_key, int to_key, Done arrived)
{
	const Cell from = getRowCol(from_key);
	const Cell to = getRowCol(to_key);
	later(0.2 * (std::abs(from.row - to.row) + std::abs(from.col - to.col)), std::move(arrived));
}

void collectSWMonster(int, GoalRecord&, Cell, bool) {}

void showRewardcoinTip(Done done)
{
	later(banner, std::move(done));
}

void playLightStandByAnimation(const LayerPtr&) {}
void playTurboAnimation(const LayerPtr&) {}
void playTurboMoveAnimation(const LayerPtr&) {}

void playMovingRoad(const std::vector<PieceMove>& moves, Done done)
{
	for (const PieceMove& move : moves)
		redraw(PGameData.combat->cells[move.to]);
	later(0.4, std::move(done));
}

void elementUFOMoveUp(nodeInfo& cell, Cell, bool)
{
	redraw(cell);
}

void elementUFONormalMoveDown(nodeInfo& cell, Cell)
{
	redraw(cell);
}

void playUFOStandbyAnimation(nodeInfo&, int) {}
