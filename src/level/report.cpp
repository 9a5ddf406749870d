// What `playtest` sees of a level, and its hands on the board.
#include "board/animation.h"
#include "board/attempt.h"
#include "board/boosters.h"
#include "board/level.h"
#include "board/moves.h"
#include "core/clock.h"
#include "core/log.h"
#include "engine/scene/node.h"
#include "level/result_screen.h"
#include "runtime/reports.h"
#include "runtime/screens/level.h"
#include "runtime/state/battle_table.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace
{
constexpr int id_without_number = 1100;

const char* state()
{
	if (!gui17_Table.gameLayer || !PGameData.combat)
		return "none";
	if (!isResultShown())
		return "playing";
	return PGameData.won ? "won" : "lost";
}

bool isBusy()
{
	return !PGameData.takesMoves() || PGameData.fingerMoving || isBoardBusy(*PGameData.combat);
}

nlohmann::json timeLeft()
{
	if (PGameData.gameType != pGAMETYPE_TIME)
		return nullptr;
	const double passed = PGameData.timerID ? gameTime() - PGameData.beganTime : 0;
	return std::max(static_cast<int>(std::floor(PGameData.gateTime - passed)), 0);
}

int levelIdIn(const std::filesystem::path& file)
{
	const std::string name = file.stem().string();
	const auto digit =
		std::find_if(name.begin(), name.end(), [](unsigned char c) { return std::isdigit(c); });
	return digit == name.end() ? id_without_number : std::atoi(&*digit);
}
}

nlohmann::json boardReport()
{
	nlohmann::json report = {{"state", state()}};
	if (report["state"] == "none")
		return report;
	const pCombat& board = *PGameData.combat;
	for (int row = pMaxRow; row >= 1; --row)
	{
		nlohmann::json codes = nlohmann::json::array();
		for (int col = 1; col <= pMaxCol; ++col)
			codes.push_back(board.array(row, col));
		report["rows"].push_back(codes);
	}
	report["layers"] = nlohmann::json::object();
	for (const Cell cell : all_cells)
		for (const LayerPtr& layer : board.buffData.getBarrierBykey(cell.key()))
			report["layers"][std::to_string(cell.key())].push_back(layer->value);
	report["made"] = board.step;
	report["left"] = PGameData.gateStep ? nlohmann::json(*PGameData.gateStep - board.step) : nullptr;
	report["time"] = timeLeft();
	report["score"] = PGameData.PVEScore;
	report["stars"] = PGameData.isStar1 + PGameData.isStar2 + PGameData.isStar3;
	report["goals"] = nlohmann::json::array();
	for (const GoalRecord& goal : PGameData.pCRecords)
		report["goals"].push_back({{"type", goal.type}, {"num", goal.num}, {"count", goal.Index}});
	report["busy"] = isBusy();
	return report;
}

std::optional<Point> cellOnScreen(int row, int column)
{
	const Node* board = gui17_Table.gameViewLayer.get();
	if (!board)
		return {};
	const BoardPoint centre = getPointByColRow(column, row);
	return board->toScreen()({static_cast<float>(centre.x), static_cast<float>(centre.y)});
}

std::optional<BoardMove> bestMove()
{
	if (!PGameData.combat || PGameData.combat->InteliGroup.empty())
		return {};
	const HintGroup& move = *PGameData.combat->InteliGroup.topQueue();
	return BoardMove{move.from.row, move.from.col, move.to.row, move.to.col};
}

bool armBooster(int kind)
{
	return PGameData.combat && PVECheckCanTouch() &&
		checkUseItem(*PGameData.combat, first_booster_item + kind) == UseAnswer::taken;
}

bool playLevelRecord(const std::filesystem::path& file)
{
	try
	{
		const int id = levelIdIn(file);
		useLevel(readLevelFile(file, id));
		startLevel(id);
		return true;
	}
	catch (const std::exception& error)
	{
		logerror("this level cannot be played:", file, error.what());
		return false;
	}
}
