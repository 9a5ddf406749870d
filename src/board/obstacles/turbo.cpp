#include "board/obstacles/turbo.h"

#include "board/attempt.h"
#include "board/effects.h"
#include "board/game.h"
#include "board/layer_kinds.h"
#include "board/level.h"
#include "board/passages.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "core/steps.h"

#include <algorithm>
#include <cstdlib>

namespace
{
constexpr int turbo_points = 10000;
constexpr double leaves_after = 0.2; // since it was counted

constexpr LayerKinds stops_turbo = layersThat(layer_trait::stops_boat);

LayerPtr lightAt(const pCombat& board, Cell cell)
{
	return board.buffData.getIsExist(cell.key(), pTYPE_Element_Light);
}

void setLightInfo(Layer& light, int state)
{
	for (auto& [way, point] : light.info.of<Light>().path)
		point.state = state;
}

// It stays lit only under a turbo.
void resetLight(const pCombat& board, const LayerPtr& light)
{
	const bool lit = board.buffData.has(light->key(), pTYPE_Element_Turbo);
	if (lit == isLit(*light))
		return;
	setLightInfo(*light, lit);
	playLightStandByAnimation(light);
}

void resetLights(const pCombat& board)
{
	for (const LayerPtr& light : board.buffData.all(pTYPE_Element_Light))
		resetLight(board, light);
}

bool isBlocked(const pCombat& board, Cell cell)
{
	const int code = board.array[cell];
	if (board.buffData.has(cell, stops_turbo) || CheckIsCrystal(code) || CheckIsToy(code))
		return true;
	return !code && !checkCanbeFilled(board, cell) && !board.buffData.has(cell, pTYPE_Element_Turbo);
}

// How many lit and open cells lie ahead of it.
int getTurboMovePath(const pCombat& board, const Layer& turbo)
{
	if (!lightAt(board, turbo.cell()) || isBlocked(board, turbo.cell()))
		return 0;
	const std::vector<int>& way = turbo.info.of<Turbo>().points;
	int cells = 0;
	for (auto point = std::ranges::find(way, turbo.key()); point != way.end() && ++point != way.end();
		++cells)
	{
		const LayerPtr light = lightAt(board, getRowCol(*point));
		if (!light || !isLit(*light) || isBlocked(board, light->cell()))
			break;
	}
	return cells;
}

// A hit on one cell that also takes a piece which is still falling.
void getOneElements2(pCombat& board, Cell cell)
{
	const SubSetPtr match = getOneElements(board, cell);
	const int code = board.array[cell];
	if (code > 0 && code <= TYPE_ELEMINATE_5 && !match->list.has(cell.key()))
		InsertSubsetListInfo(board, match, {cell.row, cell.col, code, PVEANIMATE_ELIMINATE});
}

// Always starts a pass, so the chain of turns comes round again.
void swallowTurboElement(pCombat& board, Cell cell, const std::function<void()>& before_refill)
{
	ClearCacheTable(board);
	clearClaims(board);
	getOneElements2(board, cell);
	eliminateAllCryStalNodeInfos(board, before_refill);
}

void handOn(pCombat& board, const NextPhase& next)
{
	resetLights(board);
	next();
}

// The last turbo to stop ends the phase, unless the board still moves and so begins the chain anew.
void checkProcessTurboIsEnd(pCombat& board, const NextPhase& next)
{
	const bool chain_returns =
		board.playing > 0 || board.falling > 0 || !board.aniManageQueue.empty() || board.turnEndWaits;
	if (!chain_returns && board.mechanics.of<Turbos>().underWay == 0)
		resolveRunsAndHolesOr(board, [&] { handOn(board, next); });
}

void endRun(pCombat& board, const LayerPtr& turbo, const NextPhase& next)
{
	turbo->info.of<Turbo>().willProcess = false;
	--board.mechanics.of<Turbos>().underWay;
	checkProcessTurboIsEnd(board, next);
}

// Another turbo is born only if the goal needs more than there are.
void countTurbo(pCombat& board, const LayerPtr& turbo, Cell birthplace)
{
	Turbos& turbos = board.mechanics.of<Turbos>();
	++turbos.counted;
	GoalRecord* goal = pveRecorElementZ(pTYPE_Element_Turbo).record;
	flyTurboToGoal(turbo, goal);
	const auto about = std::ssize(board.buffData.all(pTYPE_Element_Turbo)) - turbos.counted +
		std::ssize(turbos.elementBornSet);
	if (!goal || goal->Index + about >= goal->num)
		return;
	turbos.elementBornSet.push_back({turbo->info.of<Turbo>(), birthplace});
	turbos.elementBornSet.back().turbo.willProcess = false;
}

void turboMoveToFinishedPoint(pCombat& board, const LayerPtr& turbo, Cell birthplace, const NextPhase& next)
{
	const auto leave = [&board, turbo, next]
	{
		board.buffData.deleteBarrier(turbo);
		--board.mechanics.of<Turbos>().counted;
		ClearCacheTable(board);
		eliminateAllCryStalNodeInfos(board);
		endRun(board, turbo, next);
	};
	earnPoints(turbo_points, turbo->cell());
	playTurboFinish(turbo,
		[&board, turbo, birthplace, leave]
		{
			countTurbo(board, turbo, birthplace);
			after(leaves_after, attemptLifetime(), leave);
		});
}

void arrive(pCombat& board, const LayerPtr& turbo, const NextPhase& next)
{
	const LayerPtr light = lightAt(board, turbo->cell());
	const int way = turbo->info.of<Turbo>().subType;
	if (const int birthplace = light ? light->info.of<Light>().path[way].sPoint : 0)
		return turboMoveToFinishedPoint(board, turbo, getRowCol(birthplace), next);
	playTurboStop(turbo,
		[&board, turbo, next]
		{
			playTurboAnimation(turbo);
			endRun(board, turbo, next);
		});
}

// Pieces fall while it drives: a toy may have dropped into its way since it set out.
void processOneTurbo(pCombat& board, const LayerPtr& turbo, int cells, const NextPhase& next)
{
	const std::optional<Cell> ahead = nextOnWay(*turbo);
	if (cells == 0 || !ahead || isBlocked(board, *ahead))
		return arrive(board, turbo, next);
	playTurboMoveAnimation(turbo);
	board.eliminateNormalSoundStep = 1;
	swallowTurboElement(board, *ahead, [&] { board.buffData.exChageBarrier(turbo, ahead->key()); });
	elementTurboMoveNextPlace(
		turbo, *ahead, [&board, turbo, cells, next] { processOneTurbo(board, turbo, cells - 1, next); });
}

// Toys and monsters are not swallowed: the birth waits until they have moved on.
bool hasRoomForBirth(const pCombat& board, Cell cell)
{
	return !CheckIsToy(board.array[cell]) && !isFlipDoorClosed(board, cell) &&
		!board.buffData.has(cell, riders | LayerKinds{pTYPE_Element_Turbo});
}

// A freeze would take the hit, and its piece would stay under the turbo.
void thaw(pCombat& board, Cell cell)
{
	while (const LayerPtr cover = board.buffData.getIsExist(cell.key(), pBuffer_TYPE_Freeze))
	{
		board.buffData.deleteBarrier(cover);
		removeBarrierNodes(*cover);
		if (GoalRecord* goal = pveRecorElementZ(pBuffer_TYPE_Freeze).record)
			refreshPVERecorElementZ(*goal);
	}
}

void bear(pCombat& board, const Turbos::Birth& birth)
{
	thaw(board, birth.cell);
	swallowTurboElement(board, birth.cell,
		[&]
		{
			board.buffData.insert(birth.cell.key(), pTYPE_Element_Turbo, birth.turbo);
			for (const int point : birth.turbo.points)
				if (const LayerPtr light = lightAt(board, getRowCol(point)))
					resetLight(board, light);
		});
	RookieGuider2("2805");
}

const Light::Point* startLight(const MapRecord& level, int key, int way)
{
	if (const auto layers = level.pBuffData.find(key); layers != level.pBuffData.end())
		for (const StartLayer& layer : layers->second)
			if (layer.type == pTYPE_Element_Light && layer.info.of<Light>().path.contains(way))
				return &layer.info.of<Light>().path.at(way);
	return nullptr;
}

void checkWay(const Field& field, const MapRecord& level, int start, const Turbo& turbo)
{
	const std::vector<int>& way = turbo.points;
	if (way.size() < 2 || way.front() != start)
		field.refuse("a turbo starts on the first of at least two points");
	for (std::size_t i = 0; i < way.size(); ++i)
	{
		const Cell cell = getRowCol(way[i]), before = getRowCol(way[i > 0 ? i - 1 : 1]);
		const std::string point = "point " + std::to_string(way[i]);
		if (std::abs(cell.row - before.row) + std::abs(cell.col - before.col) != 1)
			field.refuse(point + " is not beside its neighbour on the way");
		const Light::Point* light = startLight(level, way[i], turbo.subType);
		if (!light || light->Index != static_cast<int>(i) + 1)
			field.refuse(point + " needs a light with its Index on the way");
		const bool is_last = i + 1 == way.size();
		if (is_last ? std::count(way.begin(), way.end() - 1, light->sPoint) == 0 : light->sPoint != 0)
			field.refuse("the last light alone has an sPoint, which is an earlier point of the way");
	}
}
}

bool isLit(const Layer& light)
{
	const auto& path = light.info.of<Light>().path;
	return !path.empty() && path.begin()->second.state != 0;
}

void initTurbo(pCombat& board)
{
	resetLights(board);
}

std::optional<Cell> nextOnWay(const Layer& turbo)
{
	const std::vector<int>& way = turbo.info.of<Turbo>().points;
	const auto point = std::ranges::find(way, turbo.key());
	if (way.end() - point < 2)
		return {};
	return getRowCol(point[1]);
}

void processElementTurbo(pCombat& board, NextPhase next)
{
	Turbos& turbos = board.mechanics.of<Turbos>();
	for (const LayerPtr& turbo : board.buffData.all(pTYPE_Element_Turbo))
		if (const int cells = turbo->info.of<Turbo>().willProcess ? 0 : getTurboMovePath(board, *turbo))
		{
			turbo->info.of<Turbo>().willProcess = true;
			++turbos.underWay;
			playTurboStart(
				turbo, [&board, turbo, cells, next] { processOneTurbo(board, turbo, cells, next); });
		}
	if (turbos.underWay == 0)
		handOn(board, next);
}

void processElementTurboPutIn(pCombat& board, NextPhase next)
{
	std::vector<Turbos::Birth>& waiting = board.mechanics.of<Turbos>().elementBornSet;
	bool any_born = false;
	for (const Turbos::Birth& birth : std::exchange(waiting, {}))
		if (hasRoomForBirth(board, birth.cell))
		{
			bear(board, birth);
			any_born = true;
		}
		else
		{
			waiting.push_back(birth);
		}
	if (!any_born)
		next();
}

LayerInfo readTurbo(const Field& field)
{
	Turbo turbo;
	turbo.subType = field["subType"].atLeast(1);
	turbo.points = field["points"].cellKeys();
	for (const int point : turbo.points)
		turbo.light.addObject({getRowCol(point).row, getRowCol(point).col});
	return turbo;
}

LayerInfo readLight(const Field& field)
{
	constexpr int most_ways = 64;
	Light light;
	for (const auto& [way, point] : field["path"].numbered(1, most_ways))
		light.path[way] = {.Index = point["Index"].atLeast(1),
			.sPoint = point["sPoint"].given() ? point["sPoint"].cellKey() : 0};
	if (light.path.empty())
		field["path"].refuse("a light lies on a way");
	return light;
}

HitResult hitLight(Layer& light)
{
	if (!PGameData.PassCondition)
		setLightInfo(light, 1);
	return HitResult::shown;
}

void checkTurbos(const Field& layers, const MapRecord& level)
{
	for (const auto& [key, cell] : level.pBuffData)
		for (const StartLayer& layer : cell)
			if (layer.type == pTYPE_Element_Turbo)
				checkWay(layers[std::to_string(key).c_str()], level, key, layer.info.of<Turbo>());
}
