#include "tutorial/pieces.h"

#include "engine/scene/widgets.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace
{
constexpr std::array<Point, 6> tipPositions = {
	{{150, 375}, {150, 240}, {150, 55}, {150, 330}, {150, 150}, {150, 270}}};
constexpr int middle_tip = 2;
constexpr float middle_bubble_drop = 28; // so it leaves the upper three rows free, also on the monster road
constexpr int lowest_tip = 3;
constexpr int low_tip = 5;
constexpr float room_for_mascot = 60;

constexpr float bubble_margin = 8; // above and below the words
constexpr float hint_height = 19;
constexpr float lowest_bubble = 44;
constexpr float tail_inset = 15;  // from the bubble's corner to the point that the tail turns around
constexpr float mascot_mouth = 4; // above his place

constexpr Point mascot_place{52, 46};
constexpr Point picture_tip_place{160, 120};
constexpr Point goal_tip_place{160, 368};
constexpr Point skip_place{265, 70};         // on the booster bar's upper rim
constexpr Point tapping_hand_offset{5, -33}; // from the tip of its finger
constexpr Point side_hand_offset{44, 9};
constexpr float room_for_hand = 70; // nearer to the lower edge it comes from above
constexpr int first_picture_level = 1002;
constexpr int pictures = 4;

// These show a booster at the lower left, so Nak stands at the right.
constexpr std::array booster_levels = {1010, 1011, 1014, 1018, 1024, 1027};

constexpr int float_label_tag = 922;

constexpr int frame_z = 1;
constexpr int piece_z = 2;
constexpr int mascot_z = 1000;
constexpr int bubble_z = 1001;
constexpr int finger_z = 1002;

Point atLowerEdge(Point place, bool mirrored)
{
	return {mirrored ? 2 * middle_of_screen.x - place.x : place.x, place.y - tallScreenMargin()};
}

void fadeOutDuringStep(const Handle<Node>& part)
{
	if (!part)
		return;
	fadeOut(*part);
	whenStepEnds(
		[part]
		{
			if (part)
				fadeIn(*part);
		});
}

// There is only one Nak.
void callNakFromBoard()
{
	if (gui17_Table.MidLayer)
		fadeOutDuringStep(gui17_Table.MidLayer->path({1, 1}));
}

// At the right he stands before the level's name and the help button: scraps of them would stick out around him.
void clearRightCorner()
{
	if (gui17_Table.gameLayer)
		for (const char* part : {"title", "help"})
			fadeOutDuringStep(gui17_Table.gameLayer->member(part));
}

// What the last step has shown in the same place stays there.
Node& showLastingPiece(std::string_view layout, Point at, std::string_view timeline = "")
{
	for (const NodePtr& piece : guideRootLayer()->children())
		if (piece->name == layout && piece->position == at)
		{
			fadeIn(*piece);
			return *piece;
		}
	return showGuidePiece(layout, at, timeline);
}

void showMascot(bool mirrored)
{
	callNakFromBoard();
	if (mirrored)
		clearRightCorner();
	Node& nak = showLastingPiece("Help05", atLowerEdge(mascot_place, mirrored), "Timeline1");
	nak.setZ(mascot_z);
	nak.scale.x = mirrored ? -1 : 1;
}

// Over its anchor. A bubble covers the same rows of the board on every shape of screen; only the one beside Nak
// moves down with the booster bar, where a tall screen has room.
float riseOfBubble(int tip, bool with_mascot)
{
	if (tip == low_tip && with_mascot)
		return -tallScreenMargin() * tall_bar_share;
	const bool board_is_higher = ScreenAdaptTable.SVB == true && tip != lowest_tip;
	return (board_is_higher ? board_rise_on_tall_screens : 0) - (tip == middle_tip ? middle_bubble_drop : 0);
}

// A bubble hangs from its upper edge and is only as high as its words, so that it hides little of the board.
void fitBubbleToWords(const Node& speech, bool with_hint)
{
	Node& paper = *memberOf(speech, "paper");
	Node& words = *memberOf(speech, "words");
	const float top = paper.position.y + paper.size.height / 2;
	const float needed = words.size.height + (with_hint ? hint_height : 0);
	paper.size.height = std::max(needed + 2 * bubble_margin, lowest_bubble);
	paper.position.y = top - paper.size.height / 2;
	words.position.y = paper.position.y + (needed - words.size.height) / 2;
	memberOf(speech, "hint")->position.y = paper.position.y - (needed - hint_height) / 2 + 1;
}

// The tail leaves the lower corner that is nearest to Nak, and points at him.
void pointTailAtMascot(const Node& speech, bool mirrored)
{
	const Node& paper = *memberOf(speech, "paper");
	const float side = mirrored ? 1 : -1;
	const Point corner = paper.position +
		Point{side * (paper.size.width / 2 - tail_inset), tail_inset - paper.size.height / 2};
	const Point way = atLowerEdge(mascot_place, mirrored) + Point{0, mascot_mouth} -
		(speech.position + paper.parent()->position + corner);
	for (const char* part : {"tail_outline", "tail"})
	{
		Node& tail = *memberOf(speech, part);
		tail.visible = true;
		tail.position = corner;
		tail.rotation = -std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
	}
}
}

Node& showGuidePiece(std::string_view layout, Point at, std::string_view timeline)
{
	const NodePtr piece = getLayoutNode(layout, at);
	guideRootLayer()->addChild(piece, piece_z);
	piece->opacity = 0;
	fadeIn(*piece); // with the veil
	if (!timeline.empty())
		piece->play(timeline);
	return *piece;
}

void showGuideTip(const Bubble& bubble)
{
	const bool with_mascot = bubble.mascot != Mascot::none;
	const bool mirrored =
		bubble.mascot == Mascot::mirrored || std::ranges::count(booster_levels, getGuideLevel()) > 0;
	const bool narrow = bubble.tip == lowest_tip || (bubble.tip == low_tip && with_mascot);
	Point place = tipPositions.at(bubble.tip - 1);
	if (narrow && with_mascot)
		place.x += mirrored ? -room_for_mascot : room_for_mascot;

	Node& speech = showGuidePiece(narrow ? "Help02" : "Help03", place, "open");
	speech.setZ(bubble_z);
	memberOf(speech, "paper")->position.y += riseOfBubble(bubble.tip, with_mascot);
	setText(speech, "words", text(bubble.words));
	setText(speech, "hint", bubble.hint ? text(bubble.hint) : "");
	fitBubbleToWords(speech, bubble.hint != 0);
	if (narrow && with_mascot) // the wide bubble stands too far from him for a tail
		pointTailAtMascot(speech, mirrored);
	if (with_mascot)
		showMascot(mirrored);
}

void showFinger(TaughtMove move)
{
	if (move.way == kClick)
		return showClickFinger(cellOnMask(move.from));
	showGuidePiece("Help07", cellOnMask(move.from), "Timeline" + std::to_string(move.way)).setZ(finger_z);
}

void showClickFinger(Point at)
{
	const bool from_above = at.y + tallScreenMargin() < room_for_hand;
	Node& hand =
		showGuidePiece("Help06", at + tapping_hand_offset * (from_above ? -1.0f : 1.0f), "Timeline2");
	hand.setZ(finger_z);
	if (from_above)
		hand.scale = {-1, -1};
}

void showClickFingerFromSide(Point at)
{
	Node& hand = showGuidePiece("Help06", at + side_hand_offset, "Timeline2");
	hand.setZ(finger_z);
	hand.rotation = -90;
}

void showCellFrame(Cell cell)
{
	showGuidePiece("Help08", cellOnMask(cell), "Timeline1").setZ(frame_z);
}

void showPicTip(int level, const char* next_step)
{
	const int picture = level - first_picture_level + 1;
	const Node& tip = showGuidePiece("Help04", picture_tip_place,
		"Timeline" + std::to_string(picture >= 1 && picture <= pictures ? picture : 1));
	auto* button = tip.member<Button>("button");
	button->handler_name = "goOnFromPicture";
	button->on_tap = [next = std::string(next_step ? next_step : "")](int, Button*) { RookieGuider2(next); };
}

void showGoalPanel()
{
	if (Node* bar = gui17_Table.UpLayer ? gui17_Table.UpLayer->child(1) : nullptr)
	{
		liftNode(*bar);
		sleepDuringStep(*bar);
	}
}

void showGoalTip(int words)
{
	callNakFromBoard();
	showGoalPanel();
	const Node& tip = showGuidePiece("Help09", goal_tip_place + Point{0, tallScreenMargin()}, "open");
	if (words)
		setText(tip, "words", text(words));
}

void showSkipButton(bool left)
{
	const Point rise_of_bar{0, tallScreenMargin() * (1 - tall_bar_share)};
	showLastingPiece("Help12", atLowerEdge(skip_place, left) + rise_of_bar);
}

void showFloatLabel(const std::string& words, Point at)
{
	hideFloatLabel();
	Node& plate = showGuidePiece("Gui01.12", at);
	plate.tag = float_label_tag;
	setText(plate, "words", words);
}

void hideFloatLabel()
{
	if (Node* plate = guideRootLayer() ? guideRootLayer()->child(float_label_tag) : nullptr)
		plate->remove();
}
