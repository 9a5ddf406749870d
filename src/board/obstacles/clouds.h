// A tall board under clouds: whenever the lower rows are clear of them, it rises and new rows come in.
#pragma once

#include "board/board.h"
#include "board/field.h"
#include "board/level.h"

void readCloud(const Field& field, LayerInfo& info);

struct CloudsSettings
{
	// One cell of the tall board: a piece of some kind, or layers.
	struct Entry
	{
		int piece = 0; // what the piece is or carries; 0: nothing special
		TempItem item;
		StepBall ball;
		std::vector<StartLayer> layers;
	};
	struct Zone // rows count from the top of the tall board
	{
		int minRow = 0;
		int maxRow = 0;
		int minCol = 0;
		int maxCol = 0;
	};
	int cloundMaxRow = 0;
	Columns<std::vector<Entry>> columns; // from the top down
	std::vector<Zone> validRects;
	int blood = 0;
};
CloudsSettings readClouds(const Field& field);
