// Something that was won flies to its counter: coins and gold in showers, boosters one after the other.
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "rules/shop/items.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/counting.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "world_map/top_bar.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

namespace
{
// --- Toasts stand in the middle of the screen. What is won there gathers below their words.
constexpr float goods_below_words = 75;
constexpr float items_below_coins = 75; // or below the gold
constexpr float energy_below_words = 45;

// --- Showers of coins and gold.
constexpr Point coins_aside{-10, 7};
constexpr Point gold_aside{10, -3};
constexpr Point gold_alone{-10, -3};
constexpr double shower_after = 0.7;
constexpr double next_piece_after = 0.06;
constexpr float piece_seconds = 0.4f;
constexpr float piece_grows_to = 1.25f;

// --- Boosters.
constexpr float item_seconds = 0.2f;
constexpr int item_places = 6;
constexpr int items_in_a_row = 3;
constexpr Size item_room{58, 60};
constexpr Point items_go_to{20, 30};  // the booster store, from the screen's lower left corner
constexpr int first_pack = 140000000; // several things at once have no picture of their own
constexpr int last_pack = 149999999;

// Flights cross the whole screen, so they lie on the layer that all of it shares.
Node& flightLayer()
{
	return *runningScene()->children().front();
}

Point belowWords(Point from, float distance)
{
	return from == middle_of_screen ? from - Point{0, distance} : from;
}

// --- Showers.

// Where a flight is seen, and where it ends when that is not at the counters.
struct Course
{
	Node& layer = flightLayer();
	std::optional<Point> end = {};
};

struct Shower
{
	const char *layout, *counter, *sparkle;
	Balance balance;
	int pieces;
	double stays;
};
constexpr Shower gold_shower{"Gui16.5", "gold_icon", "Gui16.6", Balance::gold, 8, 0.1};
constexpr Shower coin_shower{"Gui16.7", "coins_icon", "Gui16.8", Balance::coins, 10, 0};

void flyPiece(Node& piece, const Shower& shower, const Course& course)
{
	if (!gui27_Table.gameLayer)
		return;
	piece.visible = true;
	const Node& space = *piece.parent();
	const Point to =
		course.end ? course.layer.convertTo(space, *course.end) : counterIn(space, shower.counter);
	piece.run(together(easeIn(::moveTo(piece_seconds, to)), scaleTo(piece_seconds, piece_grows_to)));
	const NodePtr sparkle = getLayoutNode(shower.sparkle);
	piece.addChild(sparkle);
	after(piece_seconds, sparkle->lifetime(), [&sparkle = *sparkle] { sparkle.play("Timeline1"); });
}

void playShower(const Shower& shower, Point from, const Course& course = {})
{
	if (!gui27_Table.gameLayer)
		return;
	const NodePtr burst = getLayoutNode(shower.layout, from);
	course.layer.addChild(burst, above_popups);
	holdScreensWhile(*burst);
	burst->play("Timeline1");
	if (!course.end) // else it flies past the counters
		flightSetsOff(shower.balance, shower_after + next_piece_after + piece_seconds);
	for (int i = 1; i <= shower.pieces; ++i)
		after(shower_after + next_piece_after * i, burst->lifetime(),
			[&burst = *burst, &shower, course, i]
			{
				if (Node* piece = burst.child(i))
					flyPiece(*piece, shower, course);
			});
	removeNodeByActionTime(*burst, burst->timelineLength("Timeline1") + static_cast<float>(shower.stays));
}

// --- Boosters.

// Which sprite shows the n-th of them.
constexpr std::array<std::array<int, 2>, item_places> item_slots{
	{{2, 3}, {1, 4}, {2, 2}, {1, 5}, {2, 1}, {1, 6}}};

bool isPack(int item)
{
	return item >= first_pack && item <= last_pack;
}

// Two stand side by side, four in two rows of two, five as three and two. The first row stands where they set out,
// the second below it.
void standInRows(const std::vector<Node*>& items)
{
	const int count = static_cast<int>(items.size());
	const int rows = (count + items_in_a_row - 1) / items_in_a_row;
	for (int i = 0; i < count; ++i)
	{
		const int in_a_row = (count + rows - 1) / rows;
		const int row = i / in_a_row;
		const int in_this_row = std::min(in_a_row, count - row * in_a_row);
		const float column = static_cast<float>(i % in_a_row) - static_cast<float>(in_this_row - 1) / 2;
		items[static_cast<std::size_t>(i)]->position = {
			column * item_room.width, -static_cast<float>(row) * item_room.height};
	}
}

void showItems(Node& layout, const std::vector<int>& items)
{
	std::vector<Node*> shown;
	for (std::size_t place = 0; place < item_slots.size(); ++place)
	{
		auto* picture = dynamic_cast<Sprite*>(layout.path({item_slots[place][0], item_slots[place][1]}));
		const ItemInfo* item = place < items.size() ? itemInfo(items[place]) : nullptr;
		if (!item || isPack(items[place]))
		{
			picture->remove();
			continue;
		}
		picture->setFrame(item->Icon);
		shown.push_back(picture);
	}
	standInRows(shown);
}

void flyItem(Node& layout, std::size_t place, Point end)
{
	Node* item = layout.path({item_slots[place][0], item_slots[place][1]});
	if (!item)
		return;
	const Point to = layout.parent()->convertTo(*item->parent(), end);
	item->run(sequence(easeIn(::moveTo(item_seconds, to)), removeNode()));
}

void flyItems(Point from, const std::vector<int>& items, const Course& course, std::function<void()> done)
{
	const NodePtr layout = getLayoutNode("Gui27.52", from);
	showItems(*layout, items);
	course.layer.addChild(layout, above_popups);
	holdScreensWhile(*layout);
	layout->play("Timeline1");
	const double shown = layout->timelineLength("Timeline1");
	const Point end = course.end.value_or(items_go_to - Point{0, tallScreenMargin()});
	for (std::size_t place = 0; place < item_slots.size(); ++place)
		after(shown + static_cast<double>(place) * item_seconds, layout->lifetime(),
			[&layout = *layout, place, end] { flyItem(layout, place, end); });
	after(shown + item_places * static_cast<double>(item_seconds), layout->lifetime(),
		[layout, done = std::move(done)]
		{
			layout->remove();
			if (done)
				done();
		});
}
}

void dailyanimation1(Point from)
{
	playShower(gold_shower, belowWords(from, goods_below_words));
}

void dailyanimation2(Point from)
{
	playShower(coin_shower, belowWords(from, goods_below_words));
}

void dailyanimation3(Point from)
{
	const NodePtr tile = getLayoutNode("Gui27.26", belowWords(from, energy_below_words));
	tile->member("group_B")->visible = false;
	tile->member("group_A")->position.x = 0;
	flightLayer().addChild(tile, above_popups);
	holdScreensWhile(*tile);
	tile->play("Timeline1");
	const double opened = tile->timelineLength("Timeline1");
	flightSetsOff(Balance::energy, opened + item_seconds);
	constexpr std::array order = {"A3", "B1", "A2", "B2", "A1", "B3"};
	for (std::size_t i = 0; i < order.size(); ++i)
		after(opened + static_cast<double>(i) * item_seconds, tile->lifetime(),
			[&tile = *tile, name = order[i]]
			{
				Node* icon = tile.member(name);
				if (icon && gui27_Table.gameLayer)
					icon->run(sequence(
						::moveTo(item_seconds, counterIn(*icon->parent(), "energy_icon")), removeNode()));
			});
	removeNodeByActionTime(*tile, static_cast<float>(opened + order.size() * item_seconds));
}

void jumpanimation(Point from, std::int64_t money, std::int64_t gold, const std::vector<int>& items,
	std::function<void()> done)
{
	from = belowWords(from, goods_below_words);
	if (money > 0)
		dailyanimation2(from + coins_aside);
	if (gold > 0)
		dailyanimation1(from + (money > 0 ? gold_aside : gold_alone));
	const bool with_coins = money > 0 || gold > 0;
	flyItems(with_coins ? from - Point{0, items_below_coins} : from, items, {}, std::move(done));
}

void showOffReward(Node& layer, Point to, const std::vector<int>& items, std::function<void()> done)
{
	const Course course{layer, to};
	playShower(coin_shower, middle_of_screen + coins_aside, course);
	playShower(gold_shower, middle_of_screen + gold_aside, course);
	flyItems(middle_of_screen - Point{0, items_below_coins}, items, course, std::move(done));
}
