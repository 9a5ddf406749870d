#include "board/boosters.h"
#include "board/effects.h"
#include "board/moves.h"
#include "board/obstacles/disguise.h"
#include "board/obstacles/scatter.h"
#include "board/obstacles/star_war_monster.h"
#include "board/reshuffle.h"
#include "board/resolve.h"
#include "board/runs.h"
#include "board/swap.h"
#include "board/view.h"
#include "board_view/board_screen.h"
#include "board_view/finger.h"
#include "board_view/flights.h"
#include "board_view/hints.h"
#include "board_view/layer_nodes.h"
#include "board_view/places.h"
#include "core/chance.h"
#include "engine/scene/widgets.h"
#include "engine/sound.h"
#include "runtime/screens/level.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <cstdlib>
#include <set>

namespace
{
using Sounds = std::vector<std::string>;

// Each piece has one picture on the board layer, and no picture of an animal is left behind.
void expectOnePictureAPiece(const pCombat& board, const Node& layer)
{
	std::set<const Node*> pieces;
	for (const Cell place : all_cells)
	{
		const nodeInfo& cell = board.cells[place];
		ASSERT_EQ(cell.hasPiece(), cell.node.get() != nullptr) << place.key();
		if (!cell.hasPiece())
			continue;
		ASSERT_TRUE(pieces.insert(cell.node.get()).second) << "shared by " << place.key();
		EXPECT_EQ(cell.iconIndex, board.array[place]) << place.key();
		EXPECT_EQ(cell.node->parent(), &layer) << place.key();
		EXPECT_LT(length(cell.node->position - cellPoint(place)), 0.01f) << place.key();
		EXPECT_EQ(cell.node->opacity, 1) << place.key();
		EXPECT_EQ(cell.node->squash, (Point{1, 1})) << place.key();
		EXPECT_EQ(cell.node->visible, !isBuried(board.buffData, place)) << place.key();
		EXPECT_EQ(cell.node->rotation, 0) << place.key();
	}
	std::size_t animals = 0;
	for (const NodePtr& node : layer.children())
		animals += node->name.starts_with("Gui17_2") && node->name != "Gui17_27"; // that is a portal
	EXPECT_EQ(animals, pieces.size());
}

// Each also gets a block of ice, so that one pass may hit both.
void freezeSomePieces(pCombat& board)
{
	constexpr int most = 12;
	while (board.buffData.cellsWith({pBuffer_TYPE_Freeze}).count() < most)
		if (const Cell cell = all_cells[static_cast<std::size_t>(randomUpTo(64) - 1)];
			CheckIsEliminateEliment(board, cell) && !board.buffData.has(cell, pBuffer_TYPE_Freeze))
			for (const int ice : {pBuffer_TYPE_Freeze, pBuffer_TYPE_IceCube})
				board.buffData.insert(cell.key(), ice);
}

// What stands on the board layer and belongs to no piece and no layer of the board.
std::string picturesOfNothing(const pCombat& board, const Node& layer)
{
	std::set<const Node*> owned;
	for (const Cell place : all_cells)
	{
		owned.insert(board.cells[place].node.get());
		for (const LayerPtr& cover : board.buffData.getBarrierBykey(place.key()))
			owned.insert({cover->node.get(), cover->node2.get()});
	}
	std::string names;
	for (const NodePtr& node : layer.children())
		if (!owned.contains(node.get()))
			names += node->name + " ";
	return names;
}
}

TEST_F(BoardScreen, EveryPictureIsWhatTheRulesHoldThroughManyMoves)
{
	seedChance(1);
	for (const int presentation : {ElimCalculateDefalut, ElimCalculateType1})
	{
		MapRecord level = picture::plainLevel();
		level.gateStep = 1000;
		level.caculateType = presentation;
		level.pBuffData[55].push_back({pTYPE_WALL});
		board->removeChildren();
		pCombat& playing = picture::start(std::move(level));
		deal();
		for (int move = 0; move < 25; ++move)
		{
			freezeSomePieces(playing);
			FindOne(playing);
			ASSERT_FALSE(playing.InteliGroup.empty());
			const HintGroup hint = *playing.InteliGroup.topQueue();
			leanPiece(playing.cells[hint.from], 100, 100);
			ASSERT_TRUE(exchangePieces(playing, hint.from, hint.to));
			const double began = gameTime();
			while ((PGameData.playAnimating || PGameData.fingerMoving) && gameTime() - began < 60)
				frames(1);
			frames(60);
			expectOnePictureAPiece(playing, *board);
			EXPECT_EQ(picturesOfNothing(playing, *board), "") << "after move " << move;
		}
	}
}

TEST_F(BoardScreen, AnAnimalThatSlidesOutFromUnderPoisonIsSeen)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "- # -\n- - -\n- - -");
	pCombat& playing = picture::start(std::move(level));
	PGameData.gameState = PGameStateTypeGamePlaying;
	deal();
	scatterLayer(playing, {3, 3}, pTYPE_Element_Poison);
	frames(60);
	ASSERT_FALSE(playing.cells(3, 3).node->visible);

	clearClaims(playing);
	getOneElements(playing, {2, 2});
	enterEliminateAction(playing);
	frames(240);
	expectOnePictureAPiece(playing, *board);
}

TEST_F(BoardScreen, AUsedNodeBeginsANewLife)
{
	const NodePtr first = getPreloadingResources("Gui17_20", Point{5, 5});
	EXPECT_NE(getPreloadingResources("Gui17_20"), first) << "taken, and not yet shown";

	Node* const piece = first.get();
	const Handle<Node> old(piece);
	board->addChild(first);
	const NodePtr rider = add(*piece), mark = add(*piece->member("body"));
	piece->opacity = 0.2f;
	piece->play("CommonClear");
	after(1, piece->lifetime(), [] { ADD_FAILURE() << "a step of its last life"; });
	piece->remove();
	const_cast<NodePtr&>(first).reset();

	std::vector<NodePtr> taken;
	do
		taken.push_back(getPreloadingResources("Gui17_20"));
	while (taken.back().get() != piece && taken.size() < 100);
	ASSERT_EQ(taken.back().get(), piece) << "never used again";
	EXPECT_FALSE(old);
	EXPECT_FALSE(rider->parent() || mark->parent());
	EXPECT_EQ(piece->opacity, 1);
	EXPECT_EQ(piece->timelinePlaying(), "");
	frames(90);
}

TEST_F(BoardScreen, APortalInARingBringsNewPieces)
{
	// What goes in at the foot of column 3 comes out in column 2, and slides back under the wall.
	for (const char* pieces : {"3 4 . 5\n5 6 4 3\n6 3 . 4", "3 . . 5\n5 . . 3\n6 3 . 4",
			 "3 4 . 5\n5 . . 3\n6 3 5 4", "3 . . 5\n5 . . 3\n6 . . 4"})
	{
		MapRecord level = picture::plainLevel();
		picture::draw(level, pieces);
		for (const int key : {33, 34, 24})
		{
			level.pBuffData[key].push_back({pTYPE_WALL});
			(*level.pveOninitMatrix)[getRowCol(key)] = pTYPE_NONE;
		}
		level.portals = {{32, 13}};
		board->removeChildren();
		pCombat& playing = picture::start(std::move(level));
		deal();
		PGameData.playAnimating = true;
		eliminateAllCryStalNodeInfos(playing);
		for (int second = 0; second < 60 && PGameData.playAnimating; ++second)
			frames(60);
		frames(240);
		ASSERT_FALSE(PGameData.playAnimating) << pieces;
		for (const int key : {32, 22, 23, 13})
		{
			const Cell cell = getRowCol(key);
			EXPECT_NE(playing.array[cell], pTYPE_NONE) << pieces;
			EXPECT_EQ(playing.cells[cell].iconIndex, playing.array[cell]) << pieces;
		}
		expectOnePictureAPiece(playing, *board);
	}
}

TEST_F(BoardScreen, WhatAPieceCarriesKeepsItsColour)
{
	const std::pair<PieceDetails, const char*> cases[] = {
		{{.iconIndex = 3, .eggFlag = 1, .node = {}}, "Egg_3"},
		{{.iconIndex = 2, .tempItem = first_booster_item + pItemTypeHammer, .node = {}}, "AnimalB01_01"},
		{{.iconIndex = 4, .isDisguise = true, .node = {}}, "AnimalD01_01"},
		{{.iconIndex = 5, .subType = pTYPE_Element_Bomb_Barrier, .node = {}}, "AnimalE01_01"},
		{{.iconIndex = 6, .subType = pTYPE_Element_Rabbit, .node = {}}, "Rabbit_6"},
		{{.iconIndex = 2, .subType = pType_Barrier_RewardCoin, .node = {}}, "AnimalB01_01"},
	};
	nodeInfo& cell = picture::start(picture::plainLevel()).cells(1, 1);
	for (const auto& [piece, frame] : cases)
	{
		removePieceView(cell);
		static_cast<PieceDetails&>(cell) = piece;
		createPVECrystalView(cell);
		frames(5);
		cell.node->play("Drop1");
		frames(40);
		EXPECT_EQ(cell.node->member<Sprite>("open")->frame(), frame);
	}
}

TEST_F(BoardScreen, AMaskRocksAlsoAfterALandingThatWasCutShort)
{
	nodeInfo& cell = picture::start(picture::plainLevel()).cells(1, 1);
	cell.isDisguise = true;
	createPVECrystalView(cell);
	gesture(cell, "Drop1");
	playDisguiseAnimation(cell, cell.iconIndex);
	frames(60);
	EXPECT_EQ(cell.node->member("mask")->timelinePlaying(), "Timeline1");
}

TEST_F(BoardScreen, ARiderSitsOnItsPieceAgainWhenThatIsDrawnAnew)
{
	MapRecord level = picture::plainLevel();
	level.pBuffData[44].push_back({pTYPE_JUMP_MONSTER});
	pCombat& playing = picture::start(std::move(level));
	const Handle<Node> rider = playing.buffData.getIsExist(44, pTYPE_JUMP_MONSTER)->node;
	nodeInfo& cell = playing.cells(4, 4);
	for (const bool gone_first : {false, true})
	{
		if (gone_first)
			removePieceView(cell);
		createPVECrystalView(cell);
		ASSERT_TRUE(rider);
		EXPECT_EQ(rider->parent(), cell.node.get());
	}
}

TEST_F(BoardScreen, AColourDoorLightsUpAsEachAnimalArrives)
{
	MapRecord level = picture::plainLevel();
	level.pBuffData[11].push_back({pTYPE_Element_ColorDoor});
	pCombat& playing = picture::start(std::move(level));
	const LayerPtr house = playing.buffData.getIsExist(11, pTYPE_Element_ColorDoor);
	const auto light = [&house] { return house->node->member("light")->opacity; };
	GoalRecord goal;
	for (const Cell from : {Cell{3, 1}, Cell{8, 8}})
	{
		Node* animal = playing.cells[from].node.get();
		ASSERT_TRUE(animal);
		const Handle<Node> underway(animal);
		elementCollectionS(animal, {.from = from, .seconds_before = 0, .door = house}, goal);
		for (int frame = 0; frame < 200 && underway; ++frame)
		{
			EXPECT_EQ(light(), 0) << "too early for " << from.key();
			frames(1);
		}
		frames(1);
		EXPECT_GT(light(), 0) << from.key();
		frames(60);
		EXPECT_EQ(house->node->timelinePlaying(), "Timeline1") << from.key();
	}
}

TEST_F(BoardScreen, OnlyALiftedNodeThatIsStillOwnedComesBack)
{
	pCombat& playing = picture::start(picture::plainLevel());
	const LayerPtr ice = playing.buffData.insert(55, pBuffer_TYPE_IceCube);
	const LiftedNode kept = liftAboveBoard(*playing.cells(1, 1).node);
	const LiftedNode cleared = liftAboveBoard(*playing.cells(1, 2).node);
	const LiftedNode layer = liftAboveBoard(*ice->node);
	setNodeInfoNothing(playing.cells(1, 2));
	EXPECT_TRUE(putBackOnBoard(kept));
	EXPECT_TRUE(putBackOnBoard(layer));
	EXPECT_FALSE(putBackOnBoard(cleared));
	EXPECT_EQ(ice->node->parent(), board.get());
	EXPECT_NE(cleared.node->parent(), board.get());
}

TEST_F(BoardScreen, NoHintShowsWhileThePiecesAreReshuffled)
{
	pCombat& playing = picture::start(picture::plainLevel());
	openTipStandby();
	PVEshowTipAnimation();
	ASSERT_FALSE(PGameData.eliminateTipSet.empty());
	resetArray(playing, nullptr, nullptr);
	EXPECT_TRUE(PGameData.eliminateTipSet.empty());
	EXPECT_FALSE(pveCanPlayTipStandby());
	frames(185);
	EXPECT_TRUE(pveCanPlayTipStandby());
}

TEST_F(BoardScreen, HintsComeAgainAfterAFreeSwapThatMatchesNothing)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "1 1 - 1");
	pCombat& playing = picture::start(std::move(level));
	FindOne(playing);
	openTipStandby();
	PVEshowTipAnimation();
	PGameData.canPlayTipAnimation = false; // as the level's clock leaves it
	frames(60);
	ASSERT_FALSE(PGameData.eliminateTipSet.empty());
	playing.useItemType = pItemTypeForeceChange;
	ASSERT_TRUE(exchangePieces(playing, {8, 1}, {8, 2}));
	EXPECT_TRUE(PGameData.eliminateTipSet.empty());
	frames(60);
	EXPECT_TRUE(pveCanPlayTipStandby());
}

TEST_F(BoardScreen, APieceStaysStretchedUntilItLandsAndAColourBombThenShimmersOn)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "40\n.\n.\n.\n.\n.\n.");
	pCombat& playing = picture::start(std::move(level));
	enterEliminateAction(playing);
	const nodeInfo& landing = playing.cells(1, 1);
	Point stretch;
	while (landing.node->position.y > cellPoint({1, 1}).y + 1)
	{
		stretch = landing.node->member("body")->scale;
		frames(1);
	}
	EXPECT_FLOAT_EQ(stretch.y, 1.1f);
	frames(120);
	ASSERT_EQ(landing.iconIndex, TYPE_ELEMINATE_5);
	EXPECT_EQ(landing.node->timelinePlaying(), "CommonShow");
}

TEST_F(BoardScreen, ARefusedSwapSoundsAsThePiecesStartBack)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "- -");
	pCombat& playing = picture::start(std::move(level));
	soundsHeard();
	ASSERT_FALSE(exchangePieces(playing, {1, 1}, {1, 2}));
	frames(8);
	EXPECT_EQ(soundsHeard(), Sounds{});
	frames(3);
	EXPECT_EQ(soundsHeard(), Sounds{"QV_exchange.mp3"});
	frames(60);
	EXPECT_EQ(soundsHeard(), Sounds{});
}

TEST_F(BoardScreen, WhatBreaksDoesSoAtItsSound)
{
	constexpr struct
	{
		int code;
		const char* whole;
		const char* sound;
	} kinds[] = {{pBuffer_TYPE_IceCube, "Ice_2", "QV_smash.mp3"},
		{pTYPE_Element_Barrier, "Crate_3", "QV_grow.mp3"}, {pTYPE_Element_Reclaim, "Mud_2", "QV_green.mp3"}};
	for (const auto& kind : kinds)
	{
		MapRecord level = picture::plainLevel();
		level.pBuffData[33] = {{kind.code}, {kind.code}};
		const LayerPtr layer = picture::start(std::move(level)).buffData.getIsExist(33, kind.code);
		const auto look = [&] { return layer->node->member<Sprite>("look")->frame(); };
		ASSERT_EQ(look(), kind.whole);
		soundsHeard();
		layer->eliminateIndex = 1;
		destoryPVEBarriers({{.row = 3, .col = 3, .code = kind.code, .barrier = layer}}, nullptr);
		int breaks = 0, sounds = 0;
		for (int frame = 1; frame < 60; ++frame)
		{
			frames(1);
			if (!breaks && look() != kind.whole)
				breaks = frame;
			if (soundsHeard() == Sounds{kind.sound})
				sounds = frame;
		}
		EXPECT_GT(sounds, 0) << kind.sound;
		EXPECT_NEAR(breaks, sounds, 1) << kind.sound;
	}
}

TEST_F(BoardScreen, ARiverMonsterReelsAsWhatStrikesItBursts)
{
	constexpr struct
	{
		const char* drawn;
		const char* clears; // the sound of it
	} blows[] = {{"2 2 -\n- - 2", "QV_removeA1.mp3"}, {"- - 31\n- - 32", "QV_remove2.mp3"}};
	for (const auto& blow : blows)
	{
		for (const int kind : {pType_Monster_IceCube, pType_Monster_Freeze})
		{
			MapRecord level = picture::plainLevel();
			picture::draw(level, blow.drawn);
			const auto monsters = std::make_shared<StarWarSettings>();
			for (const int place : {31, 33})
				monsters->monsters[place] = {.type = kind, .attackInfo = {1, 1}, .blood = 20, .cd = 9};
			monsters->monsterHitBlood = {1, 2, 3, 4};
			level.monsterInfo = monsters;
			pCombat& playing = picture::start(std::move(level));
			frames(60);
			soundsHeard();
			ASSERT_TRUE(exchangePieces(playing, {1, 3}, {2, 3}));
			int clears = 0, reels = 0;
			for (int frame = 1; frame < 60; ++frame)
			{
				if (!clears && std::ranges::count(soundsHeard(), blow.clears))
					clears = frame;
				for (const int place : {31, 33})
				{
					const Layer& monster = *playing.buffData.getIsExist(place, kind);
					if (monster.node->timelinePlaying() != "Gethit")
						continue;
					reels = reels ? reels : frame;
					EXPECT_LT(monsterOf(playing, monster)->blood, 20)
						<< "a match strikes one of two beside it";
				}
				frames(1);
			}
			EXPECT_GT(clears, 0) << blow.clears;
			EXPECT_NEAR(reels - clears, pieces_burst_after * 60, 1) << blow.clears << kind;
		}
	}
}

TEST_F(BoardScreen, BoostersAreHeardAsTheyTakeEffect)
{
	const Cell from{1, 1}, to{3, 3};
	const struct
	{
		const char* sound;
		std::function<void(Done)> use;
	} boosters[] = {{"QV_strengthen1.mp3", [&](Done struck) { itemRadomMagicEffect(to, struck); }},
		{"QV_grow.mp3", [](Done arrived) { addGameStepAnimation(arrived); }},
		{"QV_tornado.mp3", [&](Done) { pCombatResetArrayAction({{from, to}}, "", nullptr); }}};
	for (const auto& booster : boosters)
	{
		const Handle<Node> piece = picture::start(picture::plainLevel()).cells[to].node;
		frames(60);
		soundsHeard();
		int effect = 0, sound = 0, now = 0;
		booster.use([&] { effect = now; });
		for (now = 1; now < 180; ++now)
		{
			frames(1);
			const bool is_lifted = piece->parent() == upperEffects();
			if (!effect && is_lifted && piece->position.y > cellPointOn(*upperEffects(), from).y)
				effect = now;
			if (std::ranges::count(soundsHeard(), booster.sound))
				sound = now;
		}
		EXPECT_GT(effect, 0) << booster.sound;
		EXPECT_NEAR(sound, effect, 1) << booster.sound;
	}
}

TEST_F(BoardScreen, ThoseThatMakeASpecialPieceMeetBeforeTheyBurst)
{
	MapRecord level = picture::plainLevel();
	picture::draw(level, "2 2 - 2 \n - - 2 -");
	pCombat& playing = picture::start(std::move(level));
	const Cell made{2, 3};
	std::vector<Handle<Node>> makers;
	for (const int col : {1, 2, 4})
		makers.emplace_back(playing.cells(2, col).node);
	ASSERT_TRUE(exchangePieces(playing, {1, 3}, made));
	const auto whole = [](const Handle<Node>& maker) { return maker->member("body")->opacity == 1; };
	for (int frame = 0; frame < 60 && whole(makers.front()); ++frame)
		frames(1);
	for (const Handle<Node>& maker : makers)
		EXPECT_LT(length(maker->position - cellPoint(made)), 0.01f);
	EXPECT_TRUE(CheckIsStripe(playing.cells[made].iconIndex));
}

TEST_F(BoardScreen, TwoColourBombsStrikeOnlyAsTheBoardClears)
{
	setenv("SDL_AUDIODRIVER", "dummy", 1);
	openAudioDevice();
	const auto strikesToCome = []
	{
		constexpr Uint32 two_seconds = 2 * 44100 * 4; // no other effect of a board is so long
		int count = 0;
		for (int voice = 0; voice < Mix_AllocateChannels(-1); ++voice)
			count += Mix_Playing(voice) && Mix_FadingChannel(voice) == MIX_NO_FADING &&
				Mix_GetChunk(voice)->alen > two_seconds;
		return count;
	};
	const auto untilTheySound = [this]
	{
		for (int frame = 0; frame < 120; ++frame, frames(1))
			if (std::ranges::count(soundsHeard(), "QV_remove4.mp3"))
				return true;
		return false;
	};
	MapRecord level = picture::plainLevel();
	level.caculateType = 1; // the second sound comes late
	picture::draw(level, "40 40");
	ASSERT_TRUE(exchangePieces(picture::start(std::move(level)), {1, 1}, {1, 2}));
	ASSERT_TRUE(untilTheySound());
	EXPECT_EQ(strikesToCome(), 0);
	ASSERT_TRUE(untilTheySound());
	EXPECT_EQ(strikesToCome(), 1);
	stopEffects();
}

TEST_F(BoardScreen, TheFingerMeansTheCellUnderIt)
{
	MapRecord level = picture::plainLevel();
	level.pBuffData[42].push_back({pTYPE_FENSE_Left});
	level.pBuffData[77].push_back({pBuffer_TYPE_IceCube});
	pCombat& playing = picture::start(std::move(level));
	const auto tapped = [](float x, float y)
	{
		const nodeInfo* cell = getTargetOne(x, y);
		return cell ? cell->cell().key() : 0;
	};
	const float left = 12, bottom = 124, cell = 37;
	EXPECT_EQ(tapped(left + 3.5f * cell, bottom + 1.5f * cell), 24);
	EXPECT_EQ(tapped(left - 20, bottom + 10), 11) << "just beside the board";
	EXPECT_EQ(tapped(left - 60, bottom + 10), 0) << "far left of it, in a wide window";
	EXPECT_EQ(tapped(left + 9.2f * cell, bottom + 10), 18);
	EXPECT_EQ(tapped(left + 10, bottom - 16), 11) << "a little below";
	EXPECT_EQ(tapped(left + 10, bottom - 30), 0);
	EXPECT_EQ(tapped(left + 10, bottom + 8.3f * cell), 0);
	EXPECT_EQ(tapped(left + 6.5f * cell, bottom + 6.5f * cell), 0) << "under ice";

	const auto dragged = [&](Cell from, float x, float y)
	{
		const nodeInfo* next = getNextNodeInfoByTouchPoint(playing.cells[from], x, y);
		return next ? next->cell().key() : 0;
	};
	const float middle = bottom + 3.5f * cell;
	EXPECT_EQ(dragged({4, 3}, left + 3.5f * cell, middle), 44);
	EXPECT_EQ(dragged({4, 3}, left + 2.5f * cell, middle), 0) << "itself";
	EXPECT_EQ(dragged({4, 2}, left + 0.5f * cell, middle), 0) << "over a fence";
	EXPECT_EQ(dragged({4, 1}, left + 1.5f * cell, middle), 0) << "over the same fence";
	EXPECT_EQ(dragged({1, 1}, left + 10, bottom - 50), 0) << "below the board";
}
