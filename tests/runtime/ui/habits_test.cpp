// Players tap out of habit where a free button was yesterday. So no button that costs or refuses something
// may lie there today.
#include "engine/scene/layout.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "playtest/button_names.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

namespace
{
using Buttons = std::vector<std::string_view>;

struct Way
{
	const char* yesterday; // a popup, and what was free there
	Buttons free;
	const char* today; // what the same way opens now, or what lies over it
	Buttons costly;
};

const Buttons membership = {"vip.join_for_good", "vip.join_for_a_month"};
const Buttons free_energy = {"energy.watch_video", "energy.share", "energy.use_item"};

const Way ways[] = {
	// The member's wheel, on the day after.
	{"Gui34", {"reward_centre.turn_wheel"}, "Gui34", membership},
	{"Gui34", {"reward_centre.turn_wheel"}, "Gui09", membership},
	// A video, a shared picture or an energy item, with an offer over them.
	{"Gui27.25", free_energy, "Gui09", membership},
	{"Gui27.25", free_energy, "Gui04", {"vip_pack.buy"}},
	{"Gui27.25", free_energy, "Gui04.6", {"sunday_offer.buy"}},
	// "Play", without the energy for it.
	{"Gui24", {"level_panel.play"}, "Gui04", {"vip_pack.buy"}},
	{"Gui24", {"level_panel.play"}, "Gui04.6", {"sunday_offer.buy"}},
	// "Play again", when no play of the star battle is left.
	{"Gui28", {"result.next"}, "Gui31.8", {"star_battle_plays.buy"}},
	// "Sign in" and "see you", after a missed day.
	{"Gui23", {"calendar.sign", "calendar.see_you"}, "Gui23", {"calendar.make_up"}},
	{"Gui23.3", {"milestone.sign"}, "Gui23", {"calendar.make_up"}},
	// A gift that was taken or returned, and a request in its place.
	{"Gui06.1", {"mailbox.accept", "mailbox.return_gift"}, "Gui06.1", {"mailbox.refuse"}},
	{"Gui06", {"mailbox.accept_all", "mailbox.return_all"}, "Gui06", {"mailbox.refuse_all"}},
};

void collect(const NodePtr& node, std::string_view handler, std::vector<NodePtr>& buttons)
{
	const auto* button = dynamic_cast<const Button*>(node.get());
	if (button && button->handler_name == handler)
		buttons.push_back(node);
	for (const NodePtr& child : node->children())
		collect(child, handler, buttons);
}

std::vector<NodePtr> buttonsIn(const NodePtr& layout, const Buttons& names)
{
	std::vector<NodePtr> buttons;
	for (const std::string_view name : names)
	{
		const std::size_t before = buttons.size();
		collect(layout, handlerOf(name), buttons);
		EXPECT_GT(buttons.size(), before) << name;
	}
	return buttons;
}

bool takeTouchAt(Point at, const std::vector<NodePtr>& buttons)
{
	return std::ranges::any_of(buttons, [at](const NodePtr& button) { return button->touch()->covers(at); });
}
}

TEST(HabitsTest, NothingCostsWhereAFreeButtonWas)
{
	setLayoutHooks({.method = [](Button& button, const std::string& binding)
		{ button.handler_name = binding.substr(0, binding.find(',')); }});
	for (const Way& way : ways)
	{
		const NodePtr yesterday = buildLayout(way.yesterday);
		const NodePtr today = buildLayout(way.today);
		const std::vector<NodePtr> free = buttonsIn(yesterday, way.free);
		const std::vector<NodePtr> costly = buttonsIn(today, way.costly);
		int shared = 0;
		for (float x = -160; x < 160; x += 2)
			for (float y = -240; y < 240; y += 2)
				shared += takeTouchAt({x, y}, free) && takeTouchAt({x, y}, costly);
		EXPECT_EQ(shared, 0) << "points of " << way.yesterday << " cost or refuse something on " << way.today;
	}
	setLayoutHooks({});
}
