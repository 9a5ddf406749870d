#include "account/reward_flight.h"

#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "rules/shop/items.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"

#include <memory>
#include <string_view>

namespace
{
constexpr int over_the_root = 60;
constexpr float flight_seconds = 0.5f;
constexpr float last_arrival = 11.0f / 30;
constexpr Point coin_counter{118, 460};
constexpr Point gold_counter{218, 460};
constexpr Point item_bag{210, 30};

struct Flight
{
	Handle<Node> icon;
	Point target;
};

struct Flights
{
	Handle<Node> container;
	std::vector<Flight> list;
	std::function<void()> done;
};

void land(const Flights& flights)
{
	const std::function<void()> done = flights.done;
	flights.container->remove();
	if (done)
		done();
}

// One after the other: the next one starts when this one has arrived.
void fly(const std::shared_ptr<Flights>& flights, std::size_t next)
{
	const Lifetime& life = flights->container->lifetime();
	if (next == flights->list.size())
	{
		after(last_arrival, life, [flights] { land(*flights); });
		return;
	}
	Node& icon = *flights->list[next].icon;
	icon.visible = true;
	icon.run(moveTo(flight_seconds, flights->list[next].target));
	after(flight_seconds, life,
		[flights, next]
		{
			flights->list[next].icon->play("Timeline1");
			fly(flights, next + 1);
		});
}
}

void ShowGetTip(Point start, std::int64_t coins, std::int64_t gold, const std::vector<std::int64_t>& items,
	std::function<void()> done)
{
	const NodePtr scene = runningScene();
	if (!scene)
		return;
	const NodePtr container = makeNode();
	scene->addChild(container, over_the_root);
	showModulLayer(*container);
	holdScreensWhile(*container);
	const auto flights = std::make_shared<Flights>(Flights{container, {}, std::move(done)});
	const auto add = [&](std::string_view layout, Point target) -> Node&
	{
		const NodePtr icon = getLayoutNode(layout, start);
		container->addChild(icon);
		icon->visible = false;
		icon->play("Timeline2");
		flights->list.push_back({icon, target});
		return *icon;
	};
	if (coins > 0)
		add("Gui27.41", coin_counter);
	if (gold > 0)
		add("Gui27.42", gold_counter);
	for (const std::int64_t item : items)
		if (const ItemInfo* info = itemInfo(item))
			if (auto* picture = add("Gui27.50", item_bag).member<Sprite>("item"))
				picture->setFrame(info->Icon);
	fly(flights, 0);
}
