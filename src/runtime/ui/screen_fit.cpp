#include "runtime/ui/screen_fit.h"

#include "engine/scene/widgets.h"
#include "engine/screen.h"

namespace
{
constexpr int side_bar_depth = 64;
constexpr int left_bar_tag = 64;
constexpr int right_bar_tag = 63;
constexpr float bar_overlap = 1; // each post covers this much of the scene, and of the wall beside it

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

// A post at the scene's edge, and behind it as many panels of a wall as it takes to reach the window's.
void addSideBar(Node& scene, int tag)
{
	const float width = ScreenAdaptTable.TW;
	const float gap = (width / ScreenAdaptTable.SAS - width) / 2;
	const NodePtr side = makeNode(Point{tag == left_bar_tag ? 0 : width, ScreenAdaptTable.TH / 2});
	side->scale.x = tag == left_bar_tag ? -1 : 1;
	float covered = 0;
	for (int pieces = 0; covered < gap; ++pieces)
	{
		const auto piece = std::make_shared<Sprite>(pieces == 0 ? "Fill" : "Fill_wall");
		if (piece->size.width <= bar_overlap)
			break;
		covered += piece->size.width - bar_overlap;
		piece->position = {covered - piece->size.width / 2, 0};
		side->addChild(piece, -pieces);
	}
	scene.addChild(side, side_bar_depth, tag);
}

Node* band(const Node& root, const char* name, int tag)
{
	Node* member = root.member(name);
	return member ? member : root.child(tag);
}

void moveBandsToTheEdges(Node& root)
{
	const float beyond = tallScreenMargin();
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

float tallScreenMargin()
{
	const ScreenFit& fit = ScreenAdaptTable;
	return fit.SVB == true ? (fit.TH / fit.SAS - fit.TH) / 2 : 0;
}

void sceneNewReplaceAdpat(Node& scene, bool side_bars)
{
	if (ScreenAdaptTable.SVB == false)
	{
		compressAcross(scene, ScreenAdaptTable.SAS);
		if (side_bars)
			for (const int tag : {left_bar_tag, right_bar_tag})
				addSideBar(scene, tag);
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
