#include "runtime/screen_fit.h"

#include "engine/screen.h"
#include "engine/widgets.h"

namespace
{
constexpr int side_bar_depth = 64;
constexpr int left_bar_tag = 64;
constexpr int right_bar_tag = 63;
constexpr float bar_overlap = 1; // each post covers this much of the scene and of the window's rim

constexpr int upper_band_tag = 1;
constexpr int lower_band_tag = 3;

void compressAcross(Node& scene, float factor)
{
	scene.position.x += ScreenAdaptTable.TW / 2 * (scene.scale.x - factor);
	scene.scale.x = factor;
}

void compressUpright(Node& node, float factor)
{
	const float middle = ScreenAdaptTable.TH / 2;
	node.position.y = middle + (node.position.y - middle) * factor / node.scale.y;
	node.scale.y = factor;
}

void addSideBar(Node& scene, float middle, float width, int tag)
{
	const auto bar = std::make_shared<Sprite>("Fill");
	if (bar->size.width > 0 && bar->size.height > 0)
		bar->scale = {width / bar->size.width, ScreenAdaptTable.TH / bar->size.height};
	bar->flip_x = tag == left_bar_tag;
	bar->position = {middle, ScreenAdaptTable.TH / 2};
	scene.addChild(bar, side_bar_depth, tag);
}

void addSideBars(Node& scene)
{
	const float width = ScreenAdaptTable.TW;
	const float gap = (width / ScreenAdaptTable.SAS - width) / 2;
	const float bar = gap + 2 * bar_overlap;
	addSideBar(scene, -gap / 2, bar, left_bar_tag);
	addSideBar(scene, width + gap / 2, bar, right_bar_tag);
}

Node* band(const Node& root, const char* name, int tag)
{
	Node* member = root.member(name);
	return member ? member : root.child(tag);
}

void moveBandsToTheEdges(Node& root)
{
	const float height = ScreenAdaptTable.TH / ScreenAdaptTable.SAS;
	const float beyond = (height - ScreenAdaptTable.TH) / 2;
	if (Node* upper = band(root, "UpLayer", upper_band_tag))
		upper->position.y += beyond;
	if (Node* lower = band(root, "DownLayer", lower_band_tag))
		lower->position.y = -beyond;
}
}

void measureScreen()
{
	const float x = screen().scaleX();
	const float y = screen().scaleY();
	ScreenAdaptTable = {};
	if (x == y)
		return;
	ScreenAdaptTable.SNB = false;
	ScreenAdaptTable.SVB = x < y;
	ScreenAdaptTable.SAS = x < y ? x / y : y / x;
}

void sceneNewReplaceAdpat(Node& scene, bool side_bars)
{
	if (ScreenAdaptTable.SVB == false)
	{
		compressAcross(scene, ScreenAdaptTable.SAS);
		if (side_bars)
			addSideBars(scene);
	}
	else if (ScreenAdaptTable.SVB == true && !scene.children().empty())
	{
		Node& root = *scene.children().front();
		compressUpright(root, ScreenAdaptTable.SAS);
		moveBandsToTheEdges(root);
	}
}

void fitToTallScreen(Node& overlay)
{
	if (ScreenAdaptTable.SVB == true)
		compressUpright(overlay, ScreenAdaptTable.SAS);
}
