// The boss above the board: a node that walks, and on it a ring, a body and a blood bar.
#include "board_view/obstacles/boss.h"

#include "board/game.h"
#include "board/obstacles/boss.h"
#include "board_view/flights.h"
#include "board_view/layer_nodes.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/motions.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace
{
constexpr const char* bodies[] = {"Element31", "Element32", "Element33", "Element34", "Element35",
	"Element36", "Element37", "Element42", "Element43"};
constexpr const char* entrance = "Element39.2";
constexpr const char* shot_at_boss = "Gui31.11";
constexpr const char* shot_of_boss = "Gui31.12";
constexpr const char* only_timeline = "Default Timeline";

constexpr Point home{235, 405};
constexpr float far_end = 50;
constexpr float one_way = 185.0f / 60; // seconds
constexpr float homeward_speed = 50;   // points a second

constexpr int body_tag = 1;
constexpr float body_scale = 0.62f; // bodies are drawn for four cells of the board
constexpr Point ring_place{0, -19};
constexpr Point bar_place{-31, -31};
constexpr float bar_scale = 0.5f;
constexpr float bar_shrinks = 0.5f;
constexpr float a_shake = 1.0f / 30;
constexpr Point shakes[] = {
	{0, -1}, {-1, 1}, {1, 0}, {0, 1}, {1, -1}, {-1, 0}, {0, -1}, {-1, 1}, {1, 0}, {0, 1}, {0, -1}};

// It springs out of a cloud that bursts, and bursts as it ends.
const BurstStyle cloud_burst{.frames = {"Fx_puff"},
	.count = 12,
	.seconds = 0.5f,
	.speed = 140,
	.gravity = 0,
	.start_scale = 0.9f,
	.area = 16};
constexpr float burst_opens = 0.05f; // until its puffs hide what bursts
constexpr int boss_z = 1;
constexpr float last_fading = 0.1f;
constexpr float road_boss_bursts_after = 0.72f; // its "Death" is that of the river monsters

constexpr double coin_rests = 1.4;
constexpr double goal_hides_after = 0.5;
constexpr float coin_scale = 0.6f;
constexpr float coins_apart = 9;
constexpr int coins_in_row = 5;

struct BossPicture
{
	Point lastPlace = getRightSWMonsterPos();
	bool dying = false; // nothing interrupts that
};

BossPicture& picture()
{
	return PGameData.combat->mechanics.of<BossPicture>();
}

// None without a boss or a screen, and for a boss who dies.
Node* walker()
{
	return PGameData.SWMonster && !picture().dying ? PGameData.SWMonster->node.get() : nullptr;
}

Point bossPoint()
{
	const Node* boss = walker();
	return boss ? boss->position : picture().lastPlace;
}

void act(Node& boss, const char* timeline)
{
	Node& body = *boss.child(body_tag);
	if (body.timelineLength(timeline) > 0)
		body.play(timeline, [&body] { body.play("Standby"); });
}

void standStill(Node& boss)
{
	boss.stopActions();
	cancelStep(PGameData.SWMonsterId);
}

void SWMonsterMove(Node& boss)
{
	const float y = boss.position.y;
	boss.run(repeatForever(sequence(
		easeInOut(moveTo(one_way, {far_end, y}), 1.3f), easeInOut(moveTo(one_way, {home.x, y}), 1.3f))));
	if (PGameData.lastSWMType >= first_cloud_boss)
		act(boss, "chaofeng");
}

void patrolAfter(Node& boss, float seconds)
{
	PGameData.SWMonsterId = after(seconds, boss.lifetime(), [&boss] { SWMonsterMove(boss); });
}

void walkHome(Node& boss)
{
	standStill(boss);
	const float seconds = std::abs(home.x - boss.position.x) / homeward_speed;
	boss.run(moveTo(seconds, {home.x, boss.position.y}));
	patrolAfter(boss, seconds);
}

void addRing(Node& boss, const char* half, int level, int z)
{
	const NodePtr ring = getPreloadingResources(half, ring_place);
	ring->play(timelineNumber(level));
	boss.addChild(ring, z);
	springUp(*ring);
}

void addBloodBar(Node& node, BoardBoss& boss)
{
	const auto bar = makeNode(bar_place);
	const auto addPart = [&bar](const char* frame)
	{
		const auto part = std::make_shared<Sprite>(frame);
		part->anchor = {};
		part->scale = {bar_scale, bar_scale};
		bar->addChild(part);
		return part;
	};
	boss.bloodBg = addPart("Element15_12");
	boss.bloodSp = addPart("Element15_13");
	node.addChild(bar, 2);
	springUp(*bar);
}

void puffAfter(Node& node, float seconds)
{
	after(seconds, node.lifetime(),
		[&node]
		{
			const auto puffs = std::make_shared<Burst>(cloud_burst);
			puffs->position = node.position;
			node.parent()->addChild(puffs, boss_z + 1);
		});
}

void shake(Node& body)
{
	std::vector<ActionPtr> steps;
	for (const Point way : shakes)
		steps.push_back(moveBy(a_shake, way));
	body.stopActions();
	body.position = {};
	body.run(sequenceOf(std::move(steps)));
}

// Few coins lie in a row, many in a heap.
Point placeOfCoin(int coin, int count)
{
	const int row = coin / coins_in_row;
	const float middle = static_cast<float>(std::min(count, coins_in_row) - 1) / 2;
	const float shifted = row % 2 == 0 ? 0 : 0.5f;
	return Point{static_cast<float>(coin % coins_in_row) - middle + shifted, -static_cast<float>(row)} *
		coins_apart;
}
}

// At least as far up as the board, where the top bar leaves the room: else he would walk over its faces.
Point getRightSWMonsterPos()
{
	constexpr float less = 3;
	const float room = tallScreenMargin();
	return home + Point{0, std::max(room / 2 - less, std::min(room, board_rise_on_tall_screens))};
}

double flightSeconds(const char* layout)
{
	return layoutSeconds(layout, only_timeline);
}

void showFlight(const char* layout, Point from, Point to)
{
	Node* shot = showEffect(upperEffects(), layout, from, only_timeline, 20);
	if (!shot)
		return;
	const Point way = to - from;
	shot->rotation = std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>;
	shot->run(easeIn(moveTo(static_cast<float>(flightSeconds(layout)), to), 1.4f));
}

BoardPlace bossPlace()
{
	const Node* board = boardLayer();
	const Point way =
		(board ? gameViewPointConvertTo(bossPoint(), *board, lowerEffects()) : bossPoint()) - cellPoint(0, 0);
	return {way.y / CommonGameData.boxHeight, way.x / CommonGameData.boxWidth};
}

void collectSWMonster(int count, GoalRecord& goal, BoardPlace from, const char* frame)
{
	if (!boardLayer())
		return;
	const Cell near{static_cast<int>(from.row), static_cast<int>(from.col)};
	for (int i = 0; i < count; ++i)
	{
		const auto coin = std::make_shared<Sprite>(frame ? frame
				: isMoonFestival()                       ? "Element15_15"
														 : "Element15_02");
		coin->position = cellPoint(from.row, from.col) + placeOfCoin(i, count);
		coin->scale = {coin_scale, coin_scale};
		boardLayer()->addChild(coin);
		liftAboveBoard(*coin); // the board would cut off one that starts above it
		elementCollectionS(
			coin.get(), {.from = near, .seconds_before = 0, .end_scale = coin_scale / 2}, goal);
	}
}

void showBossEntrance(Done done)
{
	const float seconds = layoutSeconds(entrance, "Timeline2");
	if (Node* cloud = showEffect(lowerEffects(), entrance, getRightSWMonsterPos(), "Timeline2"))
		puffAfter(*cloud, seconds - burst_opens);
	later(seconds, std::move(done));
}

void showBoss(BoardBoss& boss, int look)
{
	picture() = {};
	Node* layer = lowerEffects();
	if (!layer)
		return;
	const NodePtr node = makeNode(getRightSWMonsterPos());
	const NodePtr body = getLayoutNode(bodies[look - 1], Point{});
	body->scale = {body_scale, body_scale};
	node->addChild(body, 0, body_tag);
	addRing(*node, "Element39", boss.level, -1);
	addRing(*node, "Element39.1", boss.level, 1);
	addBloodBar(*node, boss);
	boss.node = node;
	layer->addChild(node, boss_z);
	act(*node, "Refresh");
	patrolAfter(*node, body->timelineLength("Refresh"));
}

void showShotAtBoss(Cell from, Done landed)
{
	if (Node* boss = walker())
	{
		walkHome(*boss);
		showFlight(shot_at_boss, cellPointOn(*upperEffects(), from), boss->position);
	}
	later(flightSeconds(shot_at_boss), std::move(landed));
}

void showBossHurt(const BoardBoss& boss)
{
	Node* node = walker();
	if (!node)
		return;
	showEffect(node, "GUI31.10", {randomForLooks(-12, 12), randomForLooks(-6, 6)}, only_timeline, 3);
	act(*node, "Gethit");
	shake(*node->child(body_tag));
	const float left = static_cast<float>(boss.blood) / static_cast<float>(std::max(boss.originBlood, 1));
	boss.bloodSp->stopActions();
	boss.bloodSp->run(easeOut(scaleXTo(bar_shrinks, bar_scale * left)));
}

void showBossCoin(GoalRecord& goal)
{
	Node* layer = upperEffects();
	if (!layer)
		return;
	const NodePtr coin = getLayoutNode("Element41.4", bossPoint());
	coin->play(timelineNumber(std::min(static_cast<int>(randomForLooks(1, 4)), 3)));
	layer->addChild(coin);
	elementCollectionS(coin.get(), {.from = {pMaxRow, pMaxCol}, .seconds_before = coin_rests}, goal);
}

void showBossGoal(bool shown)
{
	const GoalRecord* goal = getTopTargetItem(pType_StarWarMonster);
	if (Node* counter = goal ? goal->node.get() : nullptr)
		after(shown ? 0 : goal_hides_after, counter->lifetime(),
			[counter, shown] { counter->visible = shown; });
}

void showBossAttack()
{
	if (Node* boss = walker())
	{
		standStill(*boss);
		act(*boss, "Attack");
	}
}

double bossShotSeconds()
{
	return flightSeconds(shot_of_boss);
}

void fireBossShot(Cell at, Done landed)
{
	if (const Node* layer = upperEffects())
		showFlight(shot_of_boss, bossPoint(), cellPointOn(*layer, at));
	later(bossShotSeconds(),
		[at, landed]
		{
			showEffectOver(lowerEffects(), "Element07.2", at, only_timeline, 3);
			pveRandomParticleEffect(at);
			spray(puffs, cellPoint(at));
			landed();
		});
}

void endBossAttack()
{
	if (Node* boss = walker())
		walkHome(*boss);
}

void showBossDeath(int look, Done done)
{
	const float seconds = layoutSeconds(bodies[look - 1], "Death");
	const float bursts_after =
		look < first_cloud_boss ? road_boss_bursts_after : std::max(seconds - last_fading, 0.0f);
	if (Node* boss = walker())
	{
		standStill(*boss);
		picture() = {boss->position, true};
		PGameData.SWMonster->bloodSp->visible = false;
		boss->child(body_tag)->play("Death");
		boss->run(sequence(wait(bursts_after), fadeTo(last_fading, 0), removeNode()));
		puffAfter(*boss, bursts_after);
	}
	later(seconds, std::move(done));
}
