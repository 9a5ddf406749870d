// Touch dispatch. Lower priority numbers are asked first; among equals, what is drawn on top: a node's
// children from the top down, then the node itself. A handler that claims "began" owns the touch until it
// ends; one that swallows hides it from the handlers behind. Popups, their buttons, lists and blockers all
// use popup_priority.
//
// Of several buttons that take touches at one place, only the one that the finger means is asked:
// - the one whose picture lies under the finger, though a neighbour's rim reaches over it;
// - beside all pictures, the nearest;
// - on a disabled button's picture, what lies behind that picture, but no neighbour.
// A small button that lies on a larger one keeps its rim there.
#pragma once

#include "engine/geometry.h"

#include <functional>

constexpr int popup_priority = -128;

struct Touch
{
	int finger = 0;
	Point at;           // on the screen, in design points
	Point start;        // where it began
	double began = 0;   // game time
	bool taken = false; // a descendant has claimed the touch: this node only follows it
};

struct TouchHandler
{
	int priority = 0;
	bool swallow = true;
	std::function<bool(Point)> covers{};       // where it takes touches at all; none: the whole screen
	std::function<float(Point)> distance{};    // only for buttons: points from there to its picture, 0 on it
	std::function<bool(const Touch&)> began{}; // true claims the touch; none: claims every one that it covers
	std::function<void(const Touch&)> moved{};
	std::function<void(const Touch&)> ended{};
	// The touch was taken away: a scroll began, the node left the screen, the app went to
	// the background. Optional.
	std::function<void(const Touch&)> cancelled{};
	// Also sees what its children claim, as a list must to scroll from a press on a button.
	bool follows = false;
};

// Input, from the window or from a test. Points are screen design points. A second finger is ignored until
// the first is lifted.
void touchBegan(int finger, Point at);
void touchMoved(int finger, Point at);
void touchEnded(int finger, Point at);
void cancelTouches();
bool isFingerDown();
Point lastTouchPoint();  // where the last touch began
double lastTouchEnded(); // game time

// A player who goes on tapping in one place has not looked at what lies there now. Such a row of taps ends
// with a pause or a tap elsewhere. A drag that scrolls a list calls `beginNewRowOfTaps`, and so do the wheel
// and the game's return from the background, where game time stands still.
double rowOfTapsBegan(); // game time of the first tap of the present row
void beginNewRowOfTaps();

// A popup has come or gone, or a button stands for something else now. The second of two clicks is meant for
// what lay there at the first. So a press within half a second of the last one, at the same place, presses no
// button. Lists and the board can still be dragged.
void otherButtonsLieHere();

// For a list that a press turned into a scroll: every other owner of this touch is cancelled.
class Node;
void takeTouchOver(const Touch& touch, const Node& by);

// The node that would keep a touch here from all behind it, or none: what covers a button? Calls no `began`,
// as if none would refuse the touch.
Node* touchOwnerAt(Point at);

// For the engine: the node has left the screen, and its touch with it.
void touchesLeave(const Node& node);
