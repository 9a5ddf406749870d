// A battle screen with nothing but its layers, and a board on it.
#pragma once

#include "board/attempt.h"
#include "board/picture.h"
#include "board_view/node_pool.h"
#include "board_view/pieces.h"
#include "engine/stage.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/texts.h"

struct BoardScreen : Stage
{
	BoardScreen()
	{
		loadTexts();
		gui17_Table = {};
		Node& middle = *add(*scene);
		container = add(middle);
		container->tag = 60;
		board = add(*container);
		const NodePtr lower = add(middle), upper = add(middle), top = add(*scene);
		gui17_Table.MidLayer = &middle;
		gui17_Table.UpLayer = top;
		gui17_Table.gameViewLayer = board;
		gui17_Table.gameFightViewLayer = lower;
		gui17_Table.gameFightViewLayer1 = upper;
		gui17_Table.scoreUFO = add(*top, {100, 440});
		CommonGameData.MinX = 12;
		CommonGameData.MaxY = 124;
	}
	~BoardScreen() override { PgameOnTotallExit(); }

	void deal()
	{
		revealPieces();
		frames(90);
	}

	NodePtr container;
	NodePtr board;
};
