// Players tap out of habit where a free button was yesterday. So no button that costs or refuses something
// may lie there today.
#include "engine/scene/layout.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

namespace
{
using Handlers = std::vector<std::string>;

struct Way
{
	const char* yesterday; // a popup, and what was free there
	Handlers free;
	const char* today; // what the same way opens now, or what lies over it
	Handlers costly;
};

const Handlers membership = {"XCMenu09_02", "XCMenu09_07"};
const Handlers free_energy = {"XCMenu10_06", "XCMenu10_08", "XCmenuhomepageSelector27_129"};

const Way ways[] = {
	// The member's wheel, on the day after.
	{"Gui34", {"XCMenu09_34"}, "Gui34", membership},
	{"Gui34", {"XCMenu09_34"}, "Gui09", membership},
	// A video, a shared picture or an energy item, with an offer over them.
	{"Gui27.25", free_energy, "Gui09", membership},
	{"Gui27.25", free_energy, "Gui04", {"XCMenu04_02"}},
	{"Gui27.25", free_energy, "Gui04.6", {"XCMenu04_09"}},
	// "Play", without the energy for it.
	{"Gui24", {"XCmenuhomepageSelector27_05"}, "Gui04", {"XCMenu04_02"}},
	{"Gui24", {"XCmenuhomepageSelector27_05"}, "Gui04.6", {"XCMenu04_09"}},
	// "Play again", when no play of the star battle is left.
	{"Gui28", {"XCmenuhomepageSelector28_01"}, "Gui31.8", {"XCmenu31_17"}},
	// "Sign in" and "see you tomorrow", after a missed day.
	{"Gui23", {"XCmenuhomepageSelector23_01", "XCmenuhomepageSelector23_04"}, "Gui23",
		{"XCmenuhomepageSelector23_11"}},
	{"Gui23.3", {"Menu23_01"}, "Gui23", {"XCmenuhomepageSelector23_11"}},
	// A gift that was taken or returned, and a request in its place.
	{"Gui06.1", {"XCmenuhomepageSelector06_10", "XCmenuhomepageSelector06_18"}, "Gui06.1",
		{"XCmenuhomepageSelector06_11"}},
	{"Gui06", {"XCmenuhomepageSelector06_05", "XCmenuhomepageSelector06_07"}, "Gui06",
		{"XCmenuhomepageSelector06_06"}},
};

void collect(const NodePtr& node, const Handlers& handlers, std::vector<NodePtr>& buttons)
{
	const auto* button = dynamic_cast<const Button*>(node.get());
	if (button && std::ranges::count(handlers, button->handler_name) > 0)
		buttons.push_back(node);
	for (const NodePtr& child : node->children())
		collect(child, handlers, buttons);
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
		std::vector<NodePtr> free, costly;
		collect(yesterday, way.free, free);
		collect(today, way.costly, costly);
		EXPECT_GE(free.size(), way.free.size()) << way.yesterday;
		EXPECT_GE(costly.size(), way.costly.size()) << way.today;
		int shared = 0;
		for (float x = -160; x < 160; x += 2)
			for (float y = -240; y < 240; y += 2)
				shared += takeTouchAt({x, y}, free) && takeTouchAt({x, y}, costly);
		EXPECT_EQ(shared, 0) << "points of " << way.yesterday << " cost or refuse something on " << way.today;
	}
	setLayoutHooks({});
}
