// All that the board's rules ask of the drawn board: "show this, then call me". `board_view/` defines it.
//
// - The rules have changed their own state before they call, and change the rest when they are called back. A
//   view draws, waits and reports; it changes no piece code, layer, counter or goal, and never decides.
// - Whatever takes a `Done` calls it exactly once, never inside the call that gave it, also when there is
//   nothing to show. The seconds given here are part of the game: a hit lands when the player sees it land.
// - Waits belong to `attemptLifetime()`: when the attempt is left they are gone, and nobody is called.
// - `node` members are the view's own; the rules carry them along with the piece and never look inside.
// - What only one creature asks stands in its own header in `obstacles/`, under the same rules.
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
void pveRandomParticleEffect(Cell cell);                     // a storm or a monster has struck this cell

void pveAddFense(Cell cell, int code);
void pvePortalView(Cell cell, int end); // 1: pieces come out of it, 2: they go in
void addBackdrop(Cell cell);            // what shows behind a cut-off cell and at portals
void addToyEntryMark(Cell top);

// --- Clearing.

// The piece of the cell clears: it becomes the special piece `action.value` (a kind that makes pieces), flies
// into `colorDoor`, flies to the counter of `pCRecord` (`willMoveto`; redraws it there), breaks as an egg,
// flies to the booster bar as a temporary item, or just bursts. 0.3 s as a rule.
void destoryPveNodeInfo(const subAction& action, nodeInfo& cell, Done done);

// The hits on the layers of one cell, all at once; a used-up layer flies to its counter when it counts. The
// slowest kind decides how long that takes.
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

// Those that were chosen before the level fly from their pictures over the board,
// by their place on the level panel.
void flyChosenBadge(int place, Done arrived);        // to the moves or the clock, 0.6 s
void flyChosenWand(int place, Cell to, Done struck); // 0.4 s ...
void flyWandOn(Cell from, Cell to, Done struck);     // ... and on to the next piece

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
