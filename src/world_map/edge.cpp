#include "world_map/edge.h"

#include "core/log.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/following.h"
#include "world_map/map_screen.h"

#include <algorithm>
#include <set>
#include <utility>

namespace
{
constexpr float close_up_seconds = 0.25f;
constexpr double look_every = 0.1;     // s
constexpr int closing_up = 1;          // an action's tag
constexpr Point room_for_note{0, -13}; // it hangs below its button

struct Row
{
	const char* member;
	Point step;
};
constexpr Row left{"left_edge", {0, -51}};
constexpr Row right{"right_edge", {0, -54}};
constexpr Row below{"lower_edge", {56, 0}};
constexpr Row beside_gear{"lower_right", {-56, 0}}; // further left it would lie on the first level

struct Seat
{
	MapButton button;
	const char* member;
	const Row* row;
	bool always = false;
};

// In the order in which they stand.
constexpr Seat seats[] = {
	{MapButton::offers, "offers", &left, true},
	{MapButton::discount, "discount", &left},
	{MapButton::daily_video, "daily_video", &left},
	{MapButton::video_tasks, "video_tasks", &left},
	{MapButton::update, "update", &left},
	{MapButton::announcement, "announcement", &left},
	{MapButton::sign_in, "sign_in", &right, true},
	{MapButton::mail, "mail", &right, true},
	{MapButton::rescue, "rescue", &right}, // any lower, and its bubble hides the player's boat
	{MapButton::vip, "vip_badge", &right},
	{MapButton::gifts, "gifts", &right, true},
	{MapButton::store, "store", &below, true},
	{MapButton::events, "events", &below},
	{MapButton::festival, "festival", &below},
	{MapButton::rate, "rate", &beside_gear},
};

std::set<MapButton> gaps; // these have gone before the player's eyes, and their places are still empty

const Seat& seatOf(MapButton button)
{
	return *std::ranges::find(seats, button, &Seat::button);
}

Node* rowNode(const Row& row)
{
	return gui27_Table.gameLayer ? gui27_Table.gameLayer->member(row.member) : nullptr;
}

// A button that the player sees glides there.
void goTo(Node& button, Point place, bool is_seen)
{
	button.stopActions(closing_up);
	if (is_seen)
		button.run(easeOut(moveTo(close_up_seconds, place)), closing_up);
	else
		button.position = place;
}

bool hasNote(const Node& button)
{
	const Node* note = button.member("note");
	return note && note->visible;
}

// A button that a guide has lifted over its mask keeps its place.
void closeUp(const Row& row)
{
	Point place;
	for (const Seat& seat : seats)
	{
		if (seat.row != &row)
			continue;
		Node* button = rowNode(row)->member(seat.member);
		if (button)
			goTo(*button, place, gui27_Table.canTouch && button->visible);
		if (!button || button->visible || gaps.contains(seat.button))
			place = place + row.step;
		if (button && button->visible && hasNote(*button))
			place = place + room_for_note;
	}
}

void closeAllGaps()
{
	gaps.clear();
	for (const Row* row : {&left, &right, &below, &beside_gear})
		closeUp(*row);
}

// A finger may be on its way to the button that has gone, and must not meet another one there. So the row
// closes up only once a popup lies over the map.
void closeGapsUnderPopup()
{
	if (!gaps.empty() && isMapCovered())
		closeAllGaps();
}
}

Node* mapButton(MapButton button)
{
	if (button == MapButton::rescue && gui27_Table.missionNode)
		return gui27_Table.missionNode.get();
	const Seat& seat = seatOf(button);
	const Node* row = rowNode(*seat.row);
	return row ? row->member(seat.member) : nullptr;
}

void showMapButton(MapButton button, bool shown)
{
	Node* node = mapButton(button);
	if (!node || std::exchange(node->visible, shown) == shown)
		return;
	if (!shown && gui27_Table.canTouch && !isMapCovered())
		gaps.insert(button);
	closeUp(*seatOf(button).row);
}

void setMapButtonNote(MapButton button, std::string words)
{
	const Node* node = mapButton(button);
	if (!node)
		return;
	const bool had_note = hasNote(*node);
	show(*node, "note", !words.empty());
	setText(*node, "tile/words", std::move(words));
	if (hasNote(*node) != had_note)
		closeUp(*seatOf(button).row);
}

void showMapButtonDot(MapButton button, bool shown)
{
	if (const Node* node = mapButton(button))
		show(*node, "dot", shown);
}

void letMapButtonCall(MapButton button, bool calls)
{
	if (Node* node = mapButton(button))
		playUnlessPlaying(*node, calls ? "Timeline1" : "Timeline2");
}

void resetMapButtons()
{
	for (const Seat& seat : seats)
		if (Node* node = mapButton(seat.button))
			node->visible = seat.always;
		else
			logMissing("map button", seat.member, "in Gui27");
	closeAllGaps();
	every(look_every, mapVisit(), closeGapsUnderPopup);
	gui27_Table.missionNode = mapButton(MapButton::rescue);
}
