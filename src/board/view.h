// All that the board's rules ask of the drawn board: "show this, then call me". `board_view/` defines it.
//
// - The rules have changed their own state before they call, and change the rest when they are called back. A
//   view draws, waits and reports; it changes no piece code, layer, counter or goal, and never decides.
// - Whatever takes a `Done` calls it exactly once, never inside the call that gave it, also when there is
//   nothing to show. The seconds given here are part of the game: a hit lands when the player sees it land.
// - Waits belong to `attemptLifetime()`: when the attempt is left they are gone, and nobody is called.
// - `node` members are the view's own; the rules carry them along with the piece and never look inside.
// - Pieces and layers are drawn in the state that their records hold at the moment of the call.
#pragma once

#include "board/board.h"
#include "board/pieces.h"

#include <functional>
#include <vector>

using Done = std::function<void()>;

// --- Pieces and layers that appear, change and go.

// Builds the picture of the cell's piece from its record, in place of an old one; none when the cell is
// empty. While the board is being made (`PGameStateTypeGameNone`) pieces stay hidden for the opening.
void createPVECrystalView(nodeInfo& cell);
void removePieceView(nodeInfo& cell);
void setPieceDepthTest(nodeInfo& cell, bool on);

void addBarrierNodes(Layer& layer);                          // a layer was put
void showBarrierState(Layer& layer);                         // its stack, its hits left or its state changed
void removeBarrierNodes(Layer& layer, bool animated = true); // it is gone
void setMonsterPosition(Layer& monster, nodeInfo& cell);     // it sits on this piece and moves with it

void pveAddFense(Cell cell, int code);
void pvePortalView(Cell cell, int end); // 1: pieces come out of it, 2: they go in
void addBackdrop(Cell cell);            // what shows behind a cut-off cell and at portals
void addToyEntryMark(Cell top);

// --- Clearing.

// The piece of the cell clears: it becomes the special piece `action.value` (a kind that makes pieces), flies
// into `colorDoor`, flies to the counter of `pCRecord` (`willMoveto`; redraws it there), breaks as an egg,
// flies to the booster bar as a temporary item, or just bursts. 0.3 s.
void destoryPveNodeInfo(const subAction& action, nodeInfo& cell, Done done);

// The hits on the layers of one cell, all at once; a used-up layer flies to its counter when it counts. 0.3
// s.
void destoryPVEBarriers(const std::vector<layerHit>& hits, Done done);

// Points rise from a cell. After `delay` their sparks fly 0.7 s to the meter; `arrived` comes 0.2 s later.
void pveElementScoreUpLoadAnimate(int points, Cell at, double delay, Done arrived);

// --- Special pieces that fire. The cells clear by themselves when `done` is called.
struct LineEffect
{
	Cell cell;
	bool column = false; // through the cell's column, else through its row
};
void showPVERainbowAnimation(LineEffect line, Done done = nullptr);    // a stripe; next frame
void showPVEBendAnimation(const matchAction& action, Done done);       // a wrapped piece; after a third
void showPVEChangeBendAnimation(const matchAction& action, Done done); // two of them, half-way between
void showPVEBendTo4Animation(const std::vector<LineEffect>& lines, Done done); // stripe and wrapped; 0.1 s
void processPVEEffectEliminate5Node(const matchAction& action,
	Done done); // beams from a colour bomb, one by one
void processPVEEffectEliminate5T4Node(const matchAction& action,
	Done done); // beams to every cell of `list`, 0.87 s
void processPVEEffectEliminate5T4Node2(const matchAction& action,
	Done done);                                   // ... each cell turns as it is hit
void pve55ElimAroundEffect();                     // an outline of the whole board ...
void processPVEEffectEliminate5T5Node(Done done); // ... and the great burst that ends it

// --- Falls, swaps, reshuffles.

// The piece of `target`, which holds it already, comes along `fall.path` in `fall.seconds()`. A new piece
// (`isCreate`) has no picture yet.
void PvedownMovingNodeInfo(const fallAction& fall, nodeInfo& target, Done landed);

// A toy or UFO drops out of the board at its exit and flies to the first goal's counter.
void toyDropingAnimation(const fallAction& fall, Handle<Node> toy, Done landed);

// Two neighbours change places, and back when it is no move. The records hold the pieces at their new cells
// for an accepted swap, at their old cells for a refused one. 0.15 s each way.
void playSwap(nodeInfo& one, nodeInfo& other, bool accepted, Done done);
void pveItemforceChange(nodeInfo& one, nodeInfo& other,
	Done then); // the free swap; after a third of the effect

// Every piece lifts from its old cell and drops on its new one, under a banner ("" for the usual one). The
// records hold the pieces at their new cells. 3 s.
void pCombatResetArrayAction(const std::vector<PieceMove>& moves, const char* banner, Done done);

// --- Boosters.
void pveItemHammerEffect(Cell cell, Done struck); // 0.96 s

// `changed` is called for each cell when its new piece is to be seen, the first cell last; then `done`.
void playPowerMagicAnimation(const std::vector<Cell>& cells, std::function<void(Cell)> changed, Done done);
void itemRadomMagicEffect(Cell cell, Done struck); // the wand's star flies 0.4 s
void addGameStepAnimation(Done arrived);           // a badge flies to the moves counter, 0.6 s

// --- Hints, tips, the mascot.
void canceTipStandby(); // the move hint stops, hinted pieces rest
void openTipStandby();  // ... may come again after 3 s
void cancelTopBarStandby();
void openTopBarStandby();
void showPVECombatTip(int size, Done done); // praise: 1 big, 2 small. Nothing during a lesson
void pveCommonTipView(int text);            // a toast, by its number in the text table

enum class PlayerAction
{
	Magic,
	Afried, // holds its breath while a target is chosen
	StartWin,
};
void playPlayerActionType(PlayerAction action);

// --- The end of a level.
void playMeteor(Cell to, Done arrived); // a leftover move flies to a piece, 0.3 s

// --- UFOs and flowers show themselves before play starts.
void playUFOIntro(const std::vector<LayerPtr>& ufos, Done done);       // 2.7 s
void playFlowerIntro(const std::vector<LayerPtr>& flowers, Done done); // 2.433 s

// --- Special obstacles. Each is asked for by its own file in `mechanics/`.

struct LayerMove
{
	LayerPtr layer;
	Cell from;
	Cell to;
};
void pveJumperMonstersAnimation(const std::vector<LayerMove>& hops, Done then); // 0.6 s
void playMonsterSwallowAnimation(const LayerMove& jump, Handle<Node> eaten,
	Done done); // 0.7 s, eaten gone at 1.5 s

void lockNodeInfoByShell2(nodeInfo& cell, int moves_left);        // a flower's lock appears on a piece
void setlockStepNodeInfoByShell2(nodeInfo& cell, int moves_left); // ... counts down
void reSetShell2ElementAnimate(nodeInfo& cell);
void playSwallowNodeInfoAnimation(const LayerPtr& flower, Cell marked, Done eaten); // eaten at 0.6333 s

void playDisguiseAnimation(nodeInfo& cell, Done changed); // 0.4 s
void playPosionFlogAnimation(const LayerPtr& frog, Cell target, Done eaten);
void pveRandomEffect(int layer_code, Done done); // the storm

void playLockedDoorOpenAnimation(const LayerPtr& door, const std::vector<LayerPtr>& locks);
void playFilpDoorEndAnimation(const LayerPtr& door, bool animated, Done closed);  // 1 s, or the next frame
void playFilpDoorOpenAnimation(const LayerPtr& door, bool animated, Done opened); // 1.5 s, or the next frame

void randomPutInRabbitElement(nodeInfo& cell);         // out of its hole, 0.88 s
void elementRabbitMoveUp(nodeInfo& cell, Cell from);   // 0.34 s
void elementNormalMoveDown(nodeInfo& cell, Cell from); // 0.4 s
void rabbitMoveToEnd(nodeInfo& cell, Done left);       // 2.7 s

void playReScureAnimation(const LayerPtr& cage, const std::vector<Cell>& cells, double delay, Done landed);
void playWindBagAnimation(const LayerPtr& bag, const std::vector<Cell>& cells, Done done);

struct SmashedCell
{
	Cell cell;
	std::vector<layerHit> hits;
	bool piece = false; // its piece went too
};
void playSnowManDestroyBarrierAnimation(
	const LayerPtr& snowman, const std::vector<SmashedCell>& cells, Done done);

void cloundsMoveUpRows(int rows, Done done); // the board rises, 0.3 s a row; the records hold the new board
void createSWMonster(int look, int level, Done arrived);
void playSWMonsterHit(Cell from, int blood_left, Done hit); // something flies from the cell to the boss
void playSWMonsterDeath();
void bigRoadMonsterAttack(const std::vector<Cell>& targets, std::function<void(Cell)> struck, Done done);
void playStarWarMonsterBloodAnimation(const LayerPtr& monster, int blood);
void playStarWarMonsterAnimation(const LayerPtr& part);
void playRoadMonsterMoveAnimation(int from_key, int to_key,
	Done arrived); // 0.2 s a cell; keys may lie outside
void collectSWMonster(int count, GoalRecord& goal, Cell from, bool coins);
void showRewardcoinTip(Done done);

void playLightStandByAnimation(const LayerPtr& light);
void playTurboAnimation(const LayerPtr& turbo);
void playTurboMoveAnimation(const LayerPtr& turbo);
void elementTurboMoveNextPlace(const LayerPtr& turbo, Cell next, Done arrived); // 0.3 s
void playMovingRoad(const std::vector<PieceMove>& moves, Done done);

void elementUFOMoveUp(nodeInfo& cell, Cell from, bool near_its_goal); // 0.4666 s
void elementUFONormalMoveDown(nodeInfo& cell, Cell from);             // 0.4666 s
void playUFOStandbyAnimation(nodeInfo& cell, int rows_left);
