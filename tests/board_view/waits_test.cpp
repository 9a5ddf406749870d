// The board goes on when a picture says so. These are the seconds that the game's rhythm is made of; they are
// the same with a screen and without.
#include "board/obstacles/cage.h"
#include "board/obstacles/turbo.h"
#include "board/view.h"
#include "board_view/board_screen.h"

namespace
{
struct Case
{
	const char* name;
	double seconds;
	std::function<void(Done)> show;
};

nodeInfo& cellAt(int row, int col)
{
	return PGameData.combat->cells(row, col);
}

LayerPtr layerAt(Cell cell, int code)
{
	const auto layer = std::make_shared<Layer>();
	layer->value = code;
	layer->row = cell.row;
	layer->col = cell.col;
	return layer;
}

layerHit hitOn(int code, int hits_needed, int hits_taken)
{
	const LayerPtr layer = layerAt({3, 3}, code);
	layer->eliminateNum = hits_needed;
	layer->eliminateIndex = hits_taken;
	return {.row = 3, .col = 3, .code = code, .barrier = layer};
}

std::unique_ptr<subAction> partAt(Cell cell, int value, int kind)
{
	auto part = std::make_unique<subAction>();
	part->row = cell.row;
	part->col = cell.col;
	part->value = value;
	part->eliminateType = kind;
	return part;
}

const matchAction& match()
{
	static const auto made = []
	{
		auto action = std::make_unique<matchAction>();
		action->row = action->nextRow = 4;
		action->col = 4;
		action->nextCol = 5;
		for (const Cell cell : {Cell{4, 4}, Cell{4, 5}, Cell{7, 1}})
		{
			action->orignlist.add(cell);
			action->list.set(cell.key(), partAt(cell, 11, PVEANIMATE_GENERATE_4ROW));
		}
		return action;
	}();
	return *made;
}

// A bud that slides to where its match makes a pod.
const subAction& slidingBud()
{
	static const auto made = []
	{
		auto action = std::make_unique<matchAction>();
		action->eoeType = EOEliminatType_3;
		action->list.set(25, partAt({2, 5}, pTYPE_Element_Combinant2, PVEANIMATE_GENERATE_COMBINANT));
		action->list.set(24, partAt({2, 4}, pTYPE_Element_Combinant, PVEANIMATE_ELIMINATE));
		for (const auto& [key, part] : action->list)
			part->action = action.get();
		return action;
	}();
	return **made->list.find(24);
}

fallAction fallOfTwoCells()
{
	fallAction fall;
	fall.row = 3;
	fall.col = 2;
	fall.orignRow = 5;
	fall.orignCol = 2;
	fall.path.addObject({3, 2});
	fall.path.addStep({5, 2});
	fall.distance = 74;
	fall.speed = 205;
	return fall;
}

std::vector<Case> cases()
{
	static const auto clears = partAt({2, 2}, 3, PVEANIMATE_ELIMINATE);
	static const auto becomes_stripe = partAt({2, 3}, 13, PVEANIMATE_GENERATE_4ROW);
	static const fallAction fall = fallOfTwoCells();
	const auto hit = [](int code, int needed, int taken)
	{ return [=](Done done) { destoryPVEBarriers({hitOn(code, needed, taken)}, done); }; };
	return {
		{"swap", 0.16, [](Done done) { playSwap(cellAt(1, 1), cellAt(1, 2), true, done); }},
		{"refused swap", 0.32, [](Done done) { playSwap(cellAt(1, 1), cellAt(1, 2), false, done); }},
		{"reshuffle", 3, [](Done done) { pCombatResetArrayAction({{{1, 1}, {2, 1}}}, "", done); }},
		{"cell", 0.3, [](Done done) { destoryPveNodeInfo(*clears, cellAt(2, 2), done); }},
		{"new special piece", 0.3,
			[](Done done) { destoryPveNodeInfo(*becomes_stripe, cellAt(2, 3), done); }},
		{"bud that makes a pod", 0.6,
			[](Done done) { destoryPveNodeInfo(slidingBud(), cellAt(2, 4), done); }},
		{"ice cracks", 0.5, hit(pBuffer_TYPE_IceCube, 2, 1)},
		{"ice breaks", 0.5, hit(pBuffer_TYPE_IceCube, 1, 1)},
		{"crate cracks", 0.3, hit(pTYPE_Element_Barrier, 3, 1)},
		{"crate breaks", 0.6, hit(pTYPE_Element_Barrier, 3, 3)},
		{"mud goes", 0.3, hit(pTYPE_Element_Reclaim, 1, 1)},
		{"fence bends", 0.09, hit(pTYPE_Element_Barrier_DOWN, 2, 1)},
		{"hit without a layer", 0, [](Done done) { destoryPVEBarriers({layerHit{}}, done); }},
		{"stripe", 0, [](Done done) { showPVERainbowAnimation({{4, 4}, true}, done); }},
		{"wrapped piece", 0.3, [](Done done) { showPVEBendAnimation(match(), done); }},
		{"two wrapped pieces", 0.22, [](Done done) { showPVEChangeBendAnimation(match(), done); }},
		{"two colour bombs", 0.66, [](Done done) { processPVEEffectEliminate5T5Node(done); }},
		{"stripe and wrapped piece", 0.1, [](Done done) { showPVEBendTo4Animation({{{4, 4}}}, done); }},
		{"colour bomb", 0.55, [](Done done) { processPVEEffectEliminate5Node(match(), done); }},
		{"colour bomb and stripe", 0.8666,
			[](Done done) { processPVEEffectEliminate5T4Node(match(), done); }},
		{"colour bomb without a target", 0, [](Done done) { processPVEEffectEliminate5T4Node({}, done); }},
		{"fall", 74 / 205.0 / 1.1, [](Done done) { PvedownMovingNodeInfo(fall, cellAt(3, 2), done); }},
		{"points", 1.4, [](Done done) { pveElementScoreUpLoadAnimate(60, {2, 2}, 0.5, done); }},
		{"hammer", 0.96, [](Done done) { pveItemHammerEffect({4, 4}, done); }},
		{"more moves", 0.6, [](Done done) { addGameStepAnimation(done); }},
		{"three animals out of a cage", 0.3 + 2 * 0.2 + 0.6 + 0.2,
			[](Done done)
			{
				playReScureAnimation(
					layerAt({2, 4}, pTYPE_Element_ReScure), {{7, 7}, {1, 1}, {5, 3}}, 0, done);
			}},
		{"second cage, with nobody to go anywhere", 0.3 + 0.3,
			[](Done done) { playReScureAnimation(layerAt({2, 4}, pTYPE_Element_ReScure), {}, 0.3, done); }},
		{"boat moves on", 0.3,
			[](Done done) { elementTurboMoveNextPlace(layerAt({3, 3}, pTYPE_Element_Turbo), {3, 4}, done); }},
		{"meteor", 0.3, [](Done done) { playMeteor({6, 6}, done); }},
	};
}

// Seconds until the picture reports; it must report once, and never inside the call.
double waitOf(const Case& shown)
{
	int reports = 0;
	double reported = 0;
	const double began = gameTime();
	shown.show(
		[&]
		{
			++reports;
			reported = gameTime();
		});
	EXPECT_EQ(reports, 0) << shown.name;
	for (int frame = 0; frame < 240; ++frame)
		playFrame(frame_seconds);
	EXPECT_EQ(reports, 1) << shown.name;
	return reported - began;
}
}

TEST_F(BoardScreen, ThePicturesHoldTheBoardForTheirTime)
{
	for (const bool on_screen : {true, false})
	{
		if (!on_screen)
			gui17_Table = {};
		picture::start(picture::plainLevel());
		for (const Case& shown : cases())
		{
			const double seconds = waitOf(shown);
			EXPECT_GE(seconds, shown.seconds - 1e-6) << shown.name << (on_screen ? "" : ", no screen");
			EXPECT_LE(seconds, shown.seconds + 1.01 * frame_seconds) << shown.name;
		}
	}
}

TEST_F(BoardScreen, NobodyIsCalledWhenTheAttemptIsLeft)
{
	picture::start(picture::plainLevel());
	for (const Case& shown : cases())
		shown.show([&] { ADD_FAILURE() << shown.name; });
	PgameOnTotallExit();
	frames(240);
}
