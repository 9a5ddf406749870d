#include "level/swap_input.h"

#include "board/attempt.h"
#include "board/boosters.h"
#include "board/game.h"
#include "board/swap.h"
#include "board_view/finger.h"
#include "core/steps.h"
#include "engine/scene/touch.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr double sound_of_choice_after = 0.1; // a quick swap has its own sound

Point onBoard(const Touch& touch)
{
	return gui17_Table.gameViewLayer->toScreen().inverse()(touch.at);
}

nodeInfo* chosenPiece()
{
	const Cell cell = gui17_Table.preNodeInfo;
	return cell.row && PGameData.combat ? &PGameData.combat->cells[cell] : nullptr;
}

void choose(const nodeInfo& cell)
{
	gui17_Table.preNodeInfo = cell.cell();
	gui17_Table.canPlayTouchSound = true;
	after(sound_of_choice_after, attemptLifetime(),
		[]
		{
			if (gui17_Table.canPlayTouchSound)
				battlePlaySound(Sound::effect, "QV_choose.mp3");
		});
}

void exchange(nodeInfo& chosen, const nodeInfo& target)
{
	if (PGameData.fingerMoving)
		return;
	gui17_Table.canPlayTouchSound = false;
	dropChosenPiece();
	exchangePieces(*PGameData.combat, chosen.cell(), target.cell());
}

bool fingerComes(const Touch& touch)
{
	if (!PVECheckCanTouch())
		return false;
	gui17_Table.canPlayTouchSound = false;
	const Point at = onBoard(touch);
	nodeInfo* touched = getTargetOne(at.x, at.y);
	if (!touched)
		return true;
	nodeInfo* chosen = chosenPiece();
	PveChooseElementAnimate(*touched);
	if (chosen && areNeighbours(*PGameData.combat, chosen->cell(), touched->cell()))
	{
		exchange(*chosen, *touched);
		return true;
	}
	if (!chosen)
		RookieGuider2("propCommon3");
	choose(*touched);
	return true;
}

void fingerMoves(const Touch& touch)
{
	nodeInfo* chosen = chosenPiece();
	if (!chosen || !PVECheckCanTouch())
		return;
	const Point at = onBoard(touch);
	if (const nodeInfo* target = getNextNodeInfoByTouchPoint(*chosen, at.x, at.y))
		exchange(*chosen, *target);
	else if (!PGameData.fingerMoving)
		leanPiece(*chosen, at.x, at.y);
}

void fingerLeaves(const Touch&)
{
	if (nodeInfo* chosen = chosenPiece(); chosen && !PGameData.fingerMoving)
		straightenPiece(*chosen);
}
}

void listenToFinger(Node& board)
{
	gui17_Table.preNodeInfo = {};
	TouchHandler finger;
	finger.swallow = false;
	finger.began = fingerComes;
	finger.moved = fingerMoves;
	finger.ended = fingerLeaves;
	finger.cancelled = fingerLeaves;
	board.setTouch(std::move(finger));
}
