#include "board/boosters.h"

#include "board/attempt.h"
#include "board/effects.h"
#include "board/game.h"
#include "board/layer_kinds.h"
#include "board/moves.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/locked_door.h"
#include "board/obstacles/snowman.h"
#include "board/reshuffle.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/time_back.h"
#include "board/view.h"
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr int moves_added = 5;
constexpr int seconds_added = 10; // by a booster that was chosen before the level
constexpr int wand_targets = 2;   // likewise
constexpr double seconds_left_after_adding = 15;

// From the use until the player may touch the board again.
constexpr double hammer_seconds = 1.2;
constexpr double magic_seconds = 2;
constexpr double pointer_seconds = 0.8;

constexpr int text_nothing_to_undo = 406;
constexpr int text_too_few_to_reshuffle = 2184;

constexpr const char* reshuffle_banner = "Gui17_48";

// Without a piece, the hammer needs one of these to strike.
constexpr LayerKinds worth_a_hammer = layersThat(layer_trait::worth_a_hammer);
constexpr LayerKinds beyond_reach = layersThat(layer_trait::refuses_hammer);
constexpr LayerKinds proof_against_magic = layersThat(layer_trait::refuses_magic);

// The eight cells around power magic's target, in the order in which they change.
constexpr Cell ring[] = {{1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}};

constexpr int itemOfKind(int kind)
{
	return first_booster_item + kind;
}

bool needsTarget(int kind)
{
	return kind == pItemTypeHammer || kind == pItemTypeMagic || kind == pItemTypeForeceChange ||
		kind == pItemTypePowerMagic;
}

void finishedUsedItem(int kind)
{
	const int item = itemOfKind(kind);
	recordItemUseNum(item);
	sendUsePropRequest(item, 1);
	reSetViewItemCount(item);
	playItemAnimate(item, BoosterLook::Normal);
	playPlayerActionType(PlayerAction::Magic);
}

// A move that the player made in the meantime stays a move.
void finishUse(pCombat& board)
{
	if (!board.attempt.playAnimating)
		board.usingItemEliminate = true;
	board.usingItem = false;
	board.useItemType = 0;
}

void finishUseAfter(pCombat& board, double seconds)
{
	board.attempt.fingerMoving = true;
	after(seconds, attemptLifetime(),
		[&board]
		{
			finishUse(board);
			board.attempt.fingerMoving = false;
		});
}

void addSteps(pCombat& board)
{
	board.usingItem = true;
	finishedUsedItem(pItemTypeAddStep);
	addGameStepAnimation(
		[&board]
		{
			addMovesOrTime(board);
			finishUse(board);
		});
}

// Pieces that may become special before the first move.
std::vector<Cell> plainPieces(const pCombat& board)
{
	std::vector<Cell> cells;
	for (const Cell cell : all_cells)
	{
		const nodeInfo& piece = board.cells[cell];
		if (CheckIsEliminateEliment(board, cell, {.plainOnly = true, .normalOnly = true}) &&
			!piece.tempItem && !piece.subType && !piece.eggFlag)
			cells.push_back(cell);
	}
	return cells;
}

// The wand goes from piece to piece. `fly` takes it to the next one.
void enchant(pCombat& board, int targets_left, const std::function<void(Cell, Done)>& fly)
{
	const std::vector<Cell> cells = plainPieces(board);
	if (targets_left == 0 || static_cast<int>(cells.size()) < targets_left)
		return;
	const Cell cell = cells[static_cast<std::size_t>(randomUpTo(static_cast<int>(cells.size())) - 1)];
	board.array[cell] += 10 * randomUpTo(3); // a row stripe, a column stripe or a wrapped piece
	fly(cell,
		[&board, cell, targets_left]
		{
			showPiece(board, board.cells[cell]);
			enchant(board, targets_left - 1,
				[cell](Cell next, Done struck) { flyWandOn(cell, next, std::move(struck)); });
		});
}

void reshuffle(pCombat& board)
{
	board.usingItem = true;
	if (resetArray(board, reshuffle_banner, [&board] { finishUse(board); }))
		return finishedUsedItem(pItemTypeFresh);
	board.usingItem = false;
	disarmItem(board);
	pveCommonTipView(text_too_few_to_reshuffle);
}

void bookUseOnTarget(pCombat& board, int kind)
{
	finishedUsedItem(kind);
	board.useItemType = 0;
	switch (kind)
	{
	case pItemTypeHammer:
		return finishUseAfter(board, hammer_seconds);
	case pItemTypeForeceChange: // the exchange itself says when it is over
		board.usingItem = false;
		board.attempt.fingerMoving = true;
		return FindOne(board);
	default:
		return finishUseAfter(board, magic_seconds);
	}
}

// What boosters resolve counts as no move, and every obstacle phase may act again.
void beginResolving(pCombat& board)
{
	ClearCacheTable(board);
	clearClaims(board);
	board.reEliminateCounts.clear();
	board.usingItemEliminate = true;
}

void useItemHammer(pCombat& board, Cell cell)
{
	// The blow falls in any case: no pause and no end of time comes before it.
	board.attempt.playAnimating = true;
	pveItemHammerEffect(cell,
		[&board, cell]
		{
			recordCurrentStepInfo(board);
			beginResolving(board);
			getOneElements(board, cell, StruckBy::hammer);
			enterEliminateAction(board);
		});
}

// The piece becomes a stripe. Under a lock the star strikes the lock as well.
void useMagicWand(pCombat& board, Cell cell)
{
	const int code = board.array[cell];
	if (isAnimal(code))
		board.array[cell] = code + (randomUpTo(2) == 1 ? TYPE_ELEMINATE_4_ROW : TYPE_ELEMINATE_4_COL);
	const bool strikes_lock = board.buffData.has(cell, pTYPE_Locked_Door);
	if (strikes_lock)
		board.attempt.playAnimating = true;
	itemRadomMagicEffect(cell,
		[&board, cell, strikes_lock]
		{
			showPiece(board, board.cells[cell]);
			if (!strikes_lock)
				return;
			beginResolving(board);
			getOneElements(board, cell);
			enterEliminateAction(board);
		});
}

// Ice that melts under power magic counts like any other.
void meltFreezeCover(pCombat& board, Cell cell)
{
	const LayerPtr cover = board.buffData.getIsExist(cell.key(), pBuffer_TYPE_Freeze);
	if (!cover)
		return;
	board.buffData.deleteBarrier(cover);
	removeBarrierNodes(*cover);
	if (const Counted counted = pveRecorElementZ(pBuffer_TYPE_Freeze); counted.found)
		refreshPVERecorElementZ(*counted.record);
}

bool canBecomeStripe(const pCombat& board, Cell cell)
{
	const int code = board.array[cell];
	const nodeInfo& piece = board.cells[cell];
	return CheckIsEliminateEliment(board, cell) && !CheckIsSuperUse(code) &&
		colourOf(code) <= pNormalMax_ICON && !piece.tempItem && !piece.subType;
}

void triggerPowerMagic(pCombat& board, const std::vector<Cell>& stripes)
{
	recordCurrentStepInfo(board);
	beginResolving(board);
	for (const Cell cell : stripes)
		if (CheckIs4RowUse(board.array[cell]))
			GetRowEliment(board, cell);
		else if (CheckIs4ColUse(board.array[cell]))
			GetColEliment(board, cell);
	enterEliminateAction(board);
}

// The piece and its ring of eight become stripes, and all of them fire: corners and middle up and down, the
// sides to left and right.
void usePowerMagic(pCombat& board, Cell target)
{
	board.attempt.playAnimating = true;
	std::vector<Cell> changed{target};
	if (!board.buffData.has(target, pTYPE_Locked_Door))
		board.array[target] = TYPE_ELEMINATE_4_COL + colourOf(board.array[target]);
	meltFreezeCover(board, target);

	for (const Cell step : ring)
	{
		const Cell cell{target.row + step.row, target.col + step.col};
		if (!cell.isOnBoard())
			continue;
		meltFreezeCover(board, cell);
		if (!canBecomeStripe(board, cell))
			continue;
		const bool corner = step.row != 0 && step.col != 0;
		board.array[cell] =
			(corner ? TYPE_ELEMINATE_4_COL : TYPE_ELEMINATE_4_ROW) + colourOf(board.array[cell]);
		changed.push_back(cell);
	}
	playPowerMagicAnimation(
		changed, [&board](Cell cell) { showPiece(board, board.cells[cell]); },
		[&board, changed] { triggerPowerMagic(board, changed); });
}

// A snowman's quarter that is hit already, and a cloud whose monster has not flown out yet.
bool feelsNoBlow(const pCombat& board, Cell cell)
{
	const LayerPtr snowman = board.buffData.getIsExist(cell.key(), pTYPE_Element_SnowMan);
	const LayerPtr cloud = board.buffData.getIsExist(cell.key(), pTYPE_Element_Clouds);
	return (snowman && snowman->info.of<Snowman>().state != 0) ||
		(cloud && cloud->info.of<Cloud>().subType == pTYPE_Element_Cloud_Monster);
}

bool canHammer(const pCombat& board, const nodeInfo& piece)
{
	const Cell cell = piece.cell();
	const int code = board.array[cell];
	return (code != pTYPE_NONE || board.buffData.has(cell, worth_a_hammer)) && !CheckIsToy(code) &&
		piece.subState <= 0 && !board.buffData.has(cell, beyond_reach) && isReachedByOneBlow(board, cell) &&
		!feelsNoBlow(board, cell);
}

bool canNeighbourBecomeStripe(const pCombat& board, Cell middle)
{
	return std::ranges::any_of(ring,
		[&](Cell step) { return canBecomeStripe(board, {middle.row + step.row, middle.col + step.col}); });
}

bool isOpenToMagic(const pCombat& board, const nodeInfo& cell)
{
	return !CheckIsToy(board.array[cell.cell()]) && cell.subState <= 0 && !cell.tempItem && !cell.subType &&
		!board.buffData.has(cell.cell(), proof_against_magic);
}
}

void addMovesOrTime(pCombat& board)
{
	if (board.attempt.gateStep)
	{
		*board.attempt.gateStep += moves_added;
		setlastGameStep(*board.attempt.gateStep - board.step, true);
	}
	else
	{
		board.attempt.gateTime = seconds_left_after_adding;
		board.attempt.beganTime = gameTime();
		board.attempt.EndingComing = false;
	}
}

bool isBoosterOrSwapUnderWay(const pCombat& board)
{
	return board.usingItem || board.attempt.fingerMoving;
}

void useChosenBooster(pCombat& board, int item, int place)
{
	switch (item % 100)
	{
	case pItemTypeAddStep:
		return flyChosenBadge(place,
			[&board]
			{
				board.attempt.gateStep = board.attempt.gateStep.value_or(0) + moves_added;
				setlastGameStep(*board.attempt.gateStep, false);
			});
	case pItemTypeFunnel:
		return flyChosenBadge(place,
			[&board]
			{
				board.attempt.gateTime += seconds_added;
				setPVElastGameTime(static_cast<int>(board.attempt.gateTime), false);
			});
	case pItemTypeMagic:
		return enchant(board, wand_targets,
			[place](Cell cell, Done struck) { flyChosenWand(place, cell, std::move(struck)); });
	}
}

UseAnswer checkUseItem(pCombat& board, int item)
{
	const int kind = item % 100;
	if (isBoosterOrSwapUnderWay(board))
		return UseAnswer::refused;
	if (getItemCount(item) <= 0 && getLimitItemCount(item) <= 0)
		return UseAnswer::notOwned;
	if (const auto used = board.attempt.items.find(item);
		used != board.attempt.items.end() && used->second.UseNumber >= itemUseLimit(item))
	{
		pveCommonTipView(text_used_up);
		return UseAnswer::refused;
	}
	if (kind == pItemTypeBack && !board.attempt.ItemTypeBackFlag)
	{
		pveCommonTipView(text_nothing_to_undo);
		return UseAnswer::refused;
	}
	if (needsTarget(kind))
		showItemPointer(item, true);
	after(pointer_seconds, attemptLifetime(), [item] { showItemPointer(item, false); });
	playItemAnimate(item, BoosterLook::Choose);
	UseItem(board, item);
	return UseAnswer::taken;
}

void UseItem(pCombat& board, int item_or_kind, bool confirm)
{
	const int kind = item_or_kind % 100;
	board.useItemType = kind;
	if (kind == pItemTypeAddStep)
		addSteps(board);
	else if (kind == pItemTypeFresh)
		reshuffle(board);
	else if (needsTarget(kind) && confirm)
		bookUseOnTarget(board, kind);
	else if (needsTarget(kind))
		playPlayerActionType(PlayerAction::Afried);

	for (const char* lesson : {"propCommon3", "1405", "1407"})
		RookieGuider2(lesson);
}

bool pveCheckItemCanUse(pCombat& board, const nodeInfo& cell, int kind)
{
	const bool strikes_a_cell = needsTarget(kind) && kind != pItemTypeForeceChange;
	if (!strikes_a_cell)
		return false;
	if (const LayerPtr door = board.buffData.getIsExist(cell.cell().key(), pTYPE_Locked_Door))
	{
		if (kind == pItemTypePowerMagic &&
			!canNeighbourBecomeStripe(board, cell.cell())) // the lock keeps its piece
			return false;
		return door->info.of<LockedDoor>().subType != sub_type_door ||
			(kind != pItemTypeMagic && !locksOf(board, *door).empty());
	}
	const int colour = colourOf(board.array[cell.cell()]);
	switch (kind)
	{
	case pItemTypeHammer:
		return canHammer(board, cell);
	case pItemTypeMagic:
		return isOpenToMagic(board, cell) && isAnimal(cell.iconIndex);
	case pItemTypePowerMagic:
		return isOpenToMagic(board, cell) && !CheckIsCrystal(board.array[cell.cell()]) && colour >= 1 &&
			colour <= pNormalMax_ICON;
	default:
		return false;
	}
}

bool useArmedItemOn(pCombat& board, Cell cell)
{
	const int kind = board.useItemType;
	const nodeInfo& piece = board.cells[cell];
	if (board.attempt.fingerMoving || piece.tempItem || piece.executing ||
		!pveCheckItemCanUse(board, piece, kind))
		return false;
	if (kind == pItemTypeHammer)
		useItemHammer(board, cell);
	else if (kind == pItemTypePowerMagic)
		usePowerMagic(board, cell);
	else
		useMagicWand(board, cell);
	UseItem(board, kind, true);
	RookieGuider2(kind == pItemTypeMagic ? "2403" : "2405");
	return true;
}

void disarmItem(pCombat& board)
{
	if (board.useItemType == 0)
		return;
	playItemAnimate(itemOfKind(board.useItemType), BoosterLook::Normal);
	board.useItemType = 0;
}
