#include "world_map/signs.h"

#include "engine/scene/widgets.h"
#include "player/progress/level_records.h"
#include "rules/define.h"
#include "runtime/names.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/layouts.h"
#include "world_map/places.h"

#include <string>

namespace
{
constexpr int first_sign_tag = 100; // on a page, where the levels have the lower ones

struct SignStory
{
	const char* words;
	const char* level; // the group with the button that plays it
	int opens_after;   // the highest level up to which that is disabled
};

SignStory storyOf(int page, int tag)
{
	constexpr int landing = 16;
	if (tag == landing && page == 0)
		return {"one", "group_1", 1007};
	if (tag == landing && page == 1)
		return {"three", "group_1", 1013};
	return {"two", "group_2", 1009};
}

Popup& popup = gui27_Table.moduleLayer;

void closeSign()
{
	if (gui27_Table.canTouch)
		popup.close();
}

void openSign(int, Button* button)
{
	if (!gui27_Table.canTouch || !gui27_Table.gameLayer || isNextLevelMeant())
		return;
	const Node& sign = *button->parent();
	const SignStory story = storyOf(sign.parent()->tag, sign.tag - first_sign_tag);
	popup.open("Gui27.13", {.parent = gui27_Table.gameLayer.get(), .onClose = closeSign});
	popup.show(story.words);
	popup.show(story.level);
	popup.enable(story.level + std::string("/play"), gui27_Table.currentUnit > story.opens_after);
}

void playFromSign(int, Button* button)
{
	if (!gui27_Table.canTouch)
		return;
	button->setEnabled(false);
	gui27_Table.wayPoint = MIN_MAPID - 1 + button->parent()->tag;
	if (!bookLevelStart({.level = gui27_Table.wayPoint, .offers = false}))
		button->setEnabled(true);
}
}

void addSigns(Node& page)
{
	for (const RiverSign& sign : placesOnPage(page.tag).signs)
	{
		const NodePtr node = getLayoutNode("Map_sign", sign.at);
		node->name = "sign";
		page.addChild(node, 0, first_sign_tag + sign.tag);
	}
}

void loadSigns()
{
	declareVar("XCmenuhomepageSelector27_30", openSign);
	declareVar("XCmenuhomepageSelector27_106", playFromSign);
	declareVar("XCmenuhomepageSelector27_105", closeSign);
}
