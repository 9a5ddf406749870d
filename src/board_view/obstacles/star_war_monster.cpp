// A river monster lies on four cells, over its health and an ember for each move until it strikes. It glows
// with anger one move before.
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/boss.h"
#include "board_view/layer_nodes.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "runtime/screens/level.h"
#include "runtime/ui/layouts.h"

#include <algorithm>

namespace
{
constexpr Point body_place{0, 4}; // from the middle of its four cells
constexpr Point panel_place{0, -31};
constexpr Point mouth_place{0, -6};
constexpr float full_bar = 0.5f;
constexpr float bar_seconds = 0.5f;
constexpr float shot_height = 45;
constexpr float swallow_seconds = 0.5f;
constexpr float swallow_turns = 720; // degrees
constexpr float swallowed_size = 0.1f;
constexpr int swallowed_z = 3;

constexpr struct
{
	int code;
	const char* layout;
	bool flies;   // from the monster's mouth; the others appear on their target
	Point offset; // from the target
} shots[] = {
	{pBuffer_TYPE_Freeze, "Element32.1", true, {}},
	{pTYPE_Element_Poison, "Element33.2", true, {}},
	{pTYPE_JUMP_MONSTER, "Element34.1", false, {0, -2}},
	{pTYPE_Element_Crystal, "Element37.2", false, {}},
	{pTYPE_Element_Barrier_DOWN, "Element36.1", false, {0, -20}},
	{pTYPE_Element_Barrie_Left, "Element36.1", false, {-18, 0}},
};

constexpr float hail_starts = 0.35f; // the crab's cubes are in the air while it winds up
constexpr float hail_seconds = 0.48f;

const Spray last_breath{
	.frames = {"Fx_star", "Fx_puff", "Fx_drop"}, .count = 20, .seconds = 0.8f, .speed = 260, .area = 16};
constexpr float bursts_after = 0.72f;

std::string layoutOf(const StarWarMonster& monster)
{
	return numbered("Element3", monster.type - pType_StarWarMonster);
}

Point middleOf(const StarWarMonster& monster)
{
	return cellPoint(monster.anchor->row + 0.5, monster.anchor->col + 0.5);
}

const char* moodOf(const StarWarMonster& monster)
{
	return monster.curCD == 1 ? "Angry" : "Standby";
}

// A monster that has fallen plays nothing more.
void act(const StarWarMonster& monster, const char* timeline)
{
	if (Node* body = monster.anchor->node.get(); body && !monster.fallen)
		body->play(timeline,
			[body, anchor = std::weak_ptr(monster.anchor)]
			{
				const LayerPtr part = anchor.lock();
				if (const StarWarMonster* now =
						part && PGameData.combat ? monsterOf(*PGameData.combat, *part) : nullptr)
					body->play(moodOf(*now));
			});
}

void showEmbers(const StarWarMonster& monster)
{
	if (const Node* panel = monster.anchor->node2.get())
		for (const NodePtr& ember : panel->member("moves")->children())
			ember->visible = ember->tag <= monster.curCD;
}

void fall(StarWarMonster& monster)
{
	if (std::exchange(monster.fallen, true) || !monster.anchor->node)
		return;
	monster.anchor->node->play("Death");
	monster.anchor->node2->play("Timeline1");
	spray(last_breath, middleOf(monster), {}, bursts_after);
}

void shrinkBar(const StarWarMonster& monster)
{
	const Node* panel = monster.anchor->node2.get();
	if (!panel)
		return;
	const float left =
		static_cast<float>(std::max(monster.blood, 0)) / static_cast<float>(std::max(monster.originBlood, 1));
	Node* bar = panel->member("bar");
	bar->stopActions();
	bar->run(easeOut(scaleXTo(bar_seconds, full_bar * left)));
}

// A pass strikes only one of the monsters that it touches.
void showBlow(StarWarMonster& monster)
{
	if (!std::exchange(monster.struck, false))
		return;
	if (GoalRecord* goal = getTopTargetItem(pType_StarWarMonster); goal && monster.coins > 0)
		collectSWMonster(std::exchange(monster.coins, 0), *goal,
			{monster.anchor->row + 0.5, monster.anchor->col + 0.5}, "Demand_54");
	shrinkBar(monster);
	if (monster.blood <= 0)
		fall(monster);
	else
		act(monster, "Gethit");
}

// It reels as what strikes it bursts. The rules have counted the blow by then, and it may be gone.
double playStarWarMonsterAnimation(const layerHit& hit)
{
	later(pieces_burst_after,
		[key = Cell{hit.row, hit.col}.key()]
		{
			pCombat& board = *PGameData.combat;
			const LayerPtr part = board.buffData.getIsExist(key, monster_parts);
			if (StarWarMonster* monster = part ? monsterOf(board, *part) : nullptr)
				showBlow(*monster);
		});
	return onlyCountHit(hit);
}

ActionPtr lob(float seconds, Point from, Point to)
{
	return curveTo(seconds, {(from.x + to.x) / 2, std::max(from.y, to.y) + shot_height}, to);
}

void throwHail(Node& layer, const StarWarMonster& monster, Cell target)
{
	const Point from = gameViewPointConvertTo(middleOf(monster) + Point{0, 28}, layer);
	const NodePtr cube = getPreloadingResources(ice_cube_look.layout, from);
	cube->play("Timeline1");
	cube->scale = {0, 0};
	layer.addChild(cube);
	cube->run(sequence(overshoot(scaleTo(hail_starts, 0.5f)),
		together(easeIn(lob(hail_seconds, from, cellPointOn(layer, target)), 1.4f), scaleTo(hail_seconds, 1),
			rotateBy(hail_seconds, 360)),
		removeNode()));
}
}

const LayerLook star_war_monster_look{.z = 1, .hit = playStarWarMonsterAnimation};

void showMonster(StarWarMonster& monster)
{
	Node* board = boardLayer();
	if (!board)
		return;
	const NodePtr body = getPreloadingResources(layoutOf(monster), middleOf(monster) + body_place);
	const NodePtr panel = getLayoutNode("Element40", middleOf(monster) + panel_place);
	board->addChild(body, star_war_monster_look.z);
	board->addChild(panel, star_war_monster_look.z);
	monster.anchor->node = body;
	monster.anchor->node2 = panel;
	showEmbers(monster);
	act(monster, "Refresh");
}

void showMonsterCoolDown(const StarWarMonster& monster)
{
	showEmbers(monster);
	if (Node* body = monster.anchor->node.get(); body && body->timelinePlaying() == "Standby")
		body->play(moodOf(monster));
}

void playStarWarMonsterBloodAnimation(StarWarMonster& monster, GoalRecord* goal)
{
	monster.struck = true;
	if (goal)
		++monster.coins;
}

void playMonsterAttack(const StarWarMonster& monster, const std::vector<Cell>& targets)
{
	showEmbers(monster);
	act(monster, "Attack");
	if (Node* layer = upperEffects(); layer && monster.type == pType_Monster_IceCube)
		for (const Cell target : targets)
			throwHail(*layer, monster, target);
}

void playMonsterShot(const StarWarMonster& monster, Cell target, int code, Done landed)
{
	const auto& shot = *std::ranges::find_if(shots, [code](const auto& row) { return row.code == code; });
	const float seconds = layoutSeconds(shot.layout, "Timeline1");
	later(seconds, std::move(landed));
	Node* layer = upperEffects();
	if (!layer)
		return;
	if (code == pTYPE_Element_Poison)
		act(monster, "Attack"); // the cobra spits anew for each
	const Point to = cellPointOn(*layer, target) + shot.offset;
	const Point from = shot.flies ? gameViewPointConvertTo(middleOf(monster) + mouth_place, *layer) : to;
	Node* effect = showEffect(layer, shot.layout, from, "Timeline1");
	if (code == pTYPE_Element_Barrie_Left)
		effect->rotation = 90;
	if (shot.flies)
		effect->run(easeIn(lob(seconds, from, to), 1.4f));
}

void playMonsterSwallow(const StarWarMonster& monster, nodeInfo& cell)
{
	Node* piece = std::exchange(cell.node, nullptr).get();
	if (!piece)
		return;
	piece->setZ(swallowed_z);
	piece->run(sequence(
		together(easeIn(moveTo(swallow_seconds, middleOf(monster) + mouth_place)),
			rotateBy(swallow_seconds, swallow_turns), easeIn(scaleTo(swallow_seconds, swallowed_size))),
		removeNode()));
}

void playMonsterDeath(StarWarMonster& monster, Done dead)
{
	fall(monster);
	later(layoutSeconds("Element31", "Death"), std::move(dead)); // the other six are built on this one
}
