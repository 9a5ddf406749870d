// Stands in for the drawn board: shows nothing, waits as long as the picture would, and reports. Goes when
// `board_view/` comes.
#include "board/attempt.h"
#include "board/view.h"
#include "core/steps.h"

#include <cstdlib>

namespace
{
constexpr double clear = 0.3;
constexpr double blast = 0.9; // of which the cells wait a third
constexpr double beam = 0.87;
constexpr double beam_step = 1.0 / 60;
constexpr double banner = 1.2;

void later(double seconds, Done done)
{
	if (done)
		after(seconds, attemptLifetime(), std::move(done));
}
}

void createPVECrystalView(nodeInfo&) {}
void removePieceView(nodeInfo&) {}
void setPieceDepthTest(nodeInfo&, bool) {}
void addBarrierNodes(Layer&) {}
void showBarrierState(Layer&) {}
void removeBarrierNodes(Layer&, bool) {}
void setMonsterPosition(Layer&, nodeInfo&) {}
void pveAddFense(Cell, int) {}
void pvePortalView(Cell, int) {}
void addBackdrop(Cell) {}
void addToyEntryMark(Cell) {}

void destoryPveNodeInfo(const subAction&, nodeInfo&, Done done)
{
	later(clear, std::move(done));
}

void destoryPVEBarriers(const std::vector<layerHit>&, Done done)
{
	later(clear, std::move(done));
}

void pveElementScoreUpLoadAnimate(int, Cell, double delay, Done arrived)
{
	later(delay + 0.9, std::move(arrived));
}

void showPVERainbowAnimation(LineEffect, Done done)
{
	later(0, std::move(done));
}

void showPVEBendAnimation(const matchAction&, Done done)
{
	later(blast / 3, std::move(done));
}

void showPVEChangeBendAnimation(const matchAction&, Done done)
{
	later(blast / 3, std::move(done));
}

void showPVEBendTo4Animation(const std::vector<LineEffect>&, Done done)
{
	later(0.1, std::move(done));
}

void processPVEEffectEliminate5Node(const matchAction& action, Done done)
{
	later(beam_step * action.orignlist.count() + 0.5, std::move(done));
}

void processPVEEffectEliminate5T4Node(const matchAction&, Done done)
{
	later(beam, std::move(done));
}

void processPVEEffectEliminate5T4Node2(const matchAction&, Done done)
{
	later(beam, std::move(done));
}

void pve55ElimAroundEffect() {}

void processPVEEffectEliminate5T5Node(Done done)
{
	later(1, std::move(done));
}

void PvedownMovingNodeInfo(const fallAction& fall, nodeInfo&, Done landed)
{
	later(fall.seconds(), std::move(landed));
}

void toyDropingAnimation(const fallAction& fall, Handle<Node>, Done landed)
{
	later(fall.seconds(), std::move(landed));
}

void playSwap(nodeInfo&, nodeInfo&, bool accepted, Done done)
{
	later(accepted ? 0.16 : 0.32, std::move(done));
}

void pveItemforceChange(nodeInfo&, nodeInfo&, Done then)
{
	later(0.5, std::move(then));
}

void pCombatResetArrayAction(const std::vector<PieceMove>&, const char*, Done done)
{
	later(3, std::move(done));
}

void pveItemHammerEffect(Cell, Done struck)
{
	later(0.96, std::move(struck));
}

void playPowerMagicAnimation(const std::vector<Cell>& cells, std::function<void(Cell)> changed, Done done)
{
	constexpr double one = 0.4;
	const double last = 0.07 * static_cast<double>(cells.size()) + one;
	for (std::size_t i = 1; i < cells.size(); ++i)
		later(0.07 * static_cast<double>(i - 1) + one, [=, cell = cells[i]] { changed(cell); });
	later(last,
		  [=, cell = cells.front()]
		  {
			  changed(cell);
			  done();
		  });
}

void itemRadomMagicEffect(Cell, Done struck)
{
	later(0.4, std::move(struck));
}

void addGameStepAnimation(Done arrived)
{
	later(0.6, std::move(arrived));
}

void canceTipStandby() {}
void openTipStandby() {}
void cancelTopBarStandby() {}
void openTopBarStandby() {}

void showPVECombatTip(int, Done done)
{
	later(banner, std::move(done));
}

void pveCommonTipView(int) {}
void playPlayerActionType(PlayerAction) {}

void playMeteor(Cell, Done arrived)
{
	later(0.3, std::move(arrived));
}

void playUFOIntro(const std::vector<LayerPtr>&, Done done)
{
	later(2.7, std::move(done));
}

void playFlowerIntro(const std::vector<LayerPtr>&, Done done)
{
	later(1.833 + 0.6, std::move(done));
}

void pveJumperMonstersAnimation(const std::vector<LayerMove>&, Done then)
{
	later(0.6, std::move(then));
}

void playMonsterSwallowAnimation(const LayerMove&, Handle<Node>, Done done)
{
	later(1.5, std::move(done));
}

void lockNodeInfoByShell2(nodeInfo&, int) {}
void setlockStepNodeInfoByShell2(nodeInfo&, int) {}
void reSetShell2ElementAnimate(nodeInfo&) {}

void playSwallowNodeInfoAnimation(const LayerPtr&, Cell, Done eaten)
{
	later(0.6333, std::move(eaten));
}

void playDisguiseAnimation(nodeInfo&, Done changed)
{
	later(0.4, std::move(changed));
}

void playPosionFlogAnimation(const LayerPtr&, Cell, Done eaten)
{
	later(0.8, std::move(eaten));
}

void pveRandomEffect(int, Done done)
{
	later(1.5, std::move(done));
}

void playLockedDoorOpenAnimation(const LayerPtr&, const std::vector<LayerPtr>&) {}

void playFilpDoorEndAnimation(const LayerPtr&, bool animated, Done closed)
{
	later(animated ? 1 : 0, std::move(closed));
}

void playFilpDoorOpenAnimation(const LayerPtr&, bool animated, Done opened)
{
	later(animated ? 1.5 : 0, std::move(opened));
}

void randomPutInRabbitElement(nodeInfo&) {}
void elementRabbitMoveUp(nodeInfo&, Cell) {}
void elementNormalMoveDown(nodeInfo&, Cell) {}

void rabbitMoveToEnd(nodeInfo&, Done left)
{
	later(2.7, std::move(left));
}

void playReScureAnimation(const LayerPtr&, const std::vector<Cell>& cells, double delay, Done landed)
{
	later(delay + 0.2 * static_cast<double>(cells.size()) + 0.6, std::move(landed));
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

void elementTurboMoveNextPlace(const LayerPtr&, Cell, Done arrived)
{
	later(0.3, std::move(arrived));
}

void playMovingRoad(const std::vector<PieceMove>&, Done done)
{
	later(0.4, std::move(done));
}

void elementUFOMoveUp(nodeInfo&, Cell, bool) {}
void elementUFONormalMoveDown(nodeInfo&, Cell) {}
void playUFOStandbyAnimation(nodeInfo&, int) {}
