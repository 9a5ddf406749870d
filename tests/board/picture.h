// Boards for tests, drawn as text: the top row first, cells parted by blanks.
//   1 13 40   a piece by its code        .   an empty cell          #   a wall
//   -         a piece that is in nobody's way: these make no run and no move among themselves
// Fewer rows and columns stand in the lower left corner; the rest is filled with `-`.
#pragma once

#include "board/attempt.h"
#include "board/level.h"
#include "core/clock.h"
#include "core/log.h"
#include "core/steps.h"

#include <functional>
#include <sstream>
#include <string>
#include <vector>

namespace picture
{
constexpr int test_level = 1100;
constexpr double too_long = 1e6;

inline int quietPiece(Cell cell)
{
	constexpr int codes[] = {3, 4, 5, 6};
	return codes[(2 * cell.row + cell.col) % 4];
}

inline MapRecord plainLevel()
{
	MapRecord level;
	level.id = test_level;
	level.gateStep = 30;
	level.goalMode = PVEPlayModelElimi;
	GoalEntry goal;
	goal.num = 1000;
	goal.type = 1;
	level.passCondition = {goal};
	level.starCondition = {100, 200, 300};
	level.eliminatElements.randomNum = 4;
	level.eliminatElements.Inevitable = {3, 4, 5, 6};
	return level;
}

inline void draw(MapRecord& level, const std::string& text)
{
	std::vector<std::vector<std::string>> lines;
	std::istringstream rows(text);
	for (std::string row; std::getline(rows, row);)
	{
		std::istringstream cells(row);
		std::vector<std::string> line;
		for (std::string cell; cells >> cell;)
			line.push_back(cell);
		if (!line.empty())
			lines.push_back(line);
	}
	level.pveOninitMatrix.emplace();
	for (const Cell cell : all_cells)
	{
		const int line = static_cast<int>(lines.size()) - cell.row;
		const bool drawn = line >= 0 && cell.col <= static_cast<int>(lines[line].size());
		const std::string sign = drawn ? lines[line][cell.col - 1] : "-";
		int& code = (*level.pveOninitMatrix)[cell];
		if (sign == "-")
			code = quietPiece(cell);
		else if (sign == "#")
			level.pBuffData[cell.key()].push_back({pTYPE_WALL});
		else if (sign != ".")
			code = std::stoi(sign);
	}
}

inline pCombat& start(MapRecord level)
{
	PGameData.wayPoint = level.id;
	useLevel(std::move(level));
	forgetAllSteps();
	PprepareGameStart();
	startBoard();
	PGameData.gameState = PGameStateTypeGamePlaying;
	return *PGameData.combat;
}

// The lower left corner of the board, as wide and high as wanted.
inline std::string show(const pCombat& board, int rows = pMaxRow, int cols = pMaxCol)
{
	std::string text;
	for (int row = rows; row >= 1; --row)
		for (int col = 1; col <= cols; ++col)
			text += (board.array(row, col) ? std::to_string(board.array(row, col)) : ".") +
				(col < cols ? " " : "\n");
	return text;
}

// Lets game time run until `done`, jumping from step to step. False when nothing is left to happen.
inline bool runUntil(const std::function<bool()>& done)
{
	while (!done())
	{
		const double wait = secondsToNextStep();
		if (wait > too_long)
			return false;
		advanceGameTime(wait);
		runDelayedSteps();
	}
	return true;
}

// Until the player may move again or the level is over. False when the board has frozen.
inline bool settle()
{
	return runUntil(
		[] { return PGameData.gameEnd || (!PGameData.playAnimating && !PGameData.PassCondition); });
}
}
