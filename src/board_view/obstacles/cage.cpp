// Animals come out of their cage: one after the other they leap in a high bow to cells of the board and take
// the places of the pieces there. The cage shuts behind them.
#include "board/obstacles/cage.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"

#include <algorithm>
#include <string>

namespace
{
constexpr double next_animal_after = 0.2;
constexpr float leap_seconds = 0.6f;
constexpr float grows_to = 1.2f;
constexpr float leap_height = 4; // cells above the higher end
constexpr float blink_seconds = 0.14f;
constexpr int locks = 3; // one for each hit left; a cage that needs more shows a number too

constexpr const char* cage_layout = "Element20";
constexpr const char* opening = "Timeline1over";
constexpr const char* shutting = "Timeline4";
constexpr const char* animal_layout = "Element20.2";
constexpr const char* leaping = "Timeline2";
constexpr const char* landing = "Timeline1";

// Each animal comes down on its cell from above, wherever the cage stands.
ActionPtr leap(const Node& layer, const nodeInfo& cell)
{
	const Point to = cellPointOn(layer, cell.cell());
	const Node* piece = cell.node.get();
	const Point old = piece ? piece->positionIn(layer) : to;
	const Point top{(old.x + to.x) / 2,
		std::max(old.y, to.y) + leap_height * static_cast<float>(CommonGameData.boxHeight)};
	return curveTo(leap_seconds, top, to, to);
}

void takePlace(Cell place)
{
	nodeInfo& cell = PGameData.combat->cells[place];
	createPVECrystalView(cell);
	gesture(cell, "Drop1");
}

void leaveCage(Cell cage, Cell place)
{
	Node* layer = lowerEffects();
	if (!layer)
		return;
	const nodeInfo& cell = PGameData.combat->cells[place];
	const NodePtr animal = getPreloadingResources(animal_layout, cellPointOn(*layer, cage));
	layer->addChild(animal, 100);
	animal->play(leaping);
	if (auto* picture = animal->member<Sprite>("animal"))
	{
		picture->setFrame(animalFrame(cell.iconIndex));
		picture->scale = {1, 1};
		picture->run(scaleTo(leap_seconds, grows_to));
	}
	animal->run(sequence(leap(*layer, cell), call([node = animal.get()] { node->play(landing); }),
		wait(layoutSeconds(animal_layout, landing)), removeNode()));
}

// The cells hold their new animals already, and still show their old pieces.
void reScureMoveToRightPlaces(Cell cage, const std::vector<Cell>& cells, Done landed)
{
	double start = 0;
	double end = 0;
	for (const Cell cell : cells)
	{
		end = start + leap_seconds + layoutSeconds(animal_layout, landing);
		later(start, [=] { leaveCage(cage, cell); });
		later(end, [=] { takePlace(cell); });
		start += next_animal_after;
	}
	later(end, std::move(landed));
}

void play(const LayerPtr& cage, const char* timeline)
{
	if (cage->node)
		cage->node->play(timeline);
}

void blinkNowAndThen(Sprite& animal, int colour)
{
	const std::string awake = animalFrame(colour);
	const std::string asleep = awake.substr(0, awake.size() - 1) + "2";
	animal.run(repeatForever(
		sequence(wait(randomForLooks(2.5f, 4)), call([&animal, asleep] { animal.setFrame(asleep); }),
			wait(blink_seconds), call([&animal, awake] { animal.setFrame(awake); }))));
}

int hitsLeft(const Layer& cage)
{
	return cage.info.of<Cage>().reScureTime;
}

void showHitsBeyondLocks(const Layer& cage)
{
	if (cage.node)
		showNumber(*cage.node, hitsLeft(cage) > locks ? hitsLeft(cage) : -1);
}

void build(Layer& cage)
{
	cage.node = &addLayerNode(cage);
	showHitsBeyondLocks(cage);
	auto* animal = cage.node->member<Sprite>("animal");
	if (const int colour = cage.info.of<Cage>().subType; animal && colour >= 1 && colour <= pNormalMax_ICON)
	{
		animal->setFrame(animalFrame(colour));
		blinkNowAndThen(*animal, colour);
	}
}

std::string byHitsLeft(const Layer& cage)
{
	return timelineNumber(std::clamp(hitsLeft(cage), 1, locks));
}

void playThenRest(const Layer& cage, const std::string& timeline)
{
	showHitsBeyondLocks(cage);
	if (Node* node = cage.node.get())
		node->play(timeline, [node, rest = byHitsLeft(cage)] { node->play(rest); });
}
}

const LayerLook cage_look{.layout = cage_layout,
	.offset = {0, -4},
	.z = 58,
	.splinters = &wood_shards,
	.build = build,
	.rest = byHitsLeft};

void showCageCountDown(Layer& cage)
{
	spray(wood_shards, cellPoint(cage.cell()));
	playThenRest(cage, timelineNumber(std::min(hitsLeft(cage), locks) + 1, "over"));
}

void playReScureAnimation(const LayerPtr& cage, const std::vector<Cell>& cells, double delay, Done landed)
{
	later(delay, [=] { play(cage, opening); });
	later(delay + layoutSeconds(cage_layout, opening),
		[=]
		{
			reScureMoveToRightPlaces(cage->cell(), cells,
				[=]
				{
					playThenRest(*cage, shutting);
					if (landed)
						landed();
				});
		});
}
