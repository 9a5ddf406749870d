// What nodes do over time: `node.run(sequence(moveTo(0.3f, place), call([] { land(); })))`.
// Times are exact: what is left of a frame when one step ends goes to the next one.
#pragma once

#include "engine/scene/node.h"

#include <functional>
#include <optional>
#include <vector>

class Action
{
public:
	virtual ~Action() = default;
	virtual void begin(Node& node) = 0; // takes its starting values from the node; again for each repetition
	// Advances by `seconds`. Returns the unused seconds when the action has ended, nothing while it runs.
	virtual std::optional<double> advance(Node& node, double seconds) = 0;
	// Seconds until the action calls a function or removes a node; until then it only changes the picture.
	virtual double secondsToEvent() const = 0;

	// Used by actions that contain other actions.
	virtual double secondsLeft() const { return 0; } // before it began: how long it takes
	virtual void rewind() {}                         // it will begin again later
	// Applies the state this many seconds after the start; eased actions may ask for a time past the end.
	virtual void showAt(Node&, double) {}
};

ActionPtr moveTo(float seconds, Point place);
ActionPtr moveBy(float seconds, Point way);
ActionPtr scaleTo(float seconds, float scale);
ActionPtr scaleTo(float seconds, Point scale);
ActionPtr scaleXTo(float seconds, float scale);
ActionPtr scaleYTo(float seconds, float scale);
ActionPtr scaleBy(float seconds, float factor);
ActionPtr rotateTo(float seconds, float degrees); // turns the whole way, also several times round
ActionPtr rotateBy(float seconds, float degrees);
ActionPtr curveTo(float seconds, Point control, Point place);
ActionPtr curveTo(float seconds, Point control1, Point control2, Point place);
ActionPtr curveBy(float seconds, Point control1, Point control2, Point way);
ActionPtr fadeTo(float seconds, float opacity);

ActionPtr squashTo(float seconds, Point squash); // `Node::squash`
// Any other purely visual change: `part` goes from 0 to 1, or past 1 under an easing that overshoots.
ActionPtr during(float seconds, std::function<void(float part)> show);

ActionPtr wait(float seconds);
ActionPtr call(std::function<void()> function);
ActionPtr show();
ActionPtr hide();
ActionPtr removeNode(); // the node itself, as the last step of a sequence

ActionPtr repeat(int times, ActionPtr action);
ActionPtr repeatForever(ActionPtr action);
ActionPtr speed(float factor, ActionPtr action); // the whole action, its waits included

// Without one of these, an action goes at an even speed. `rate` is the power: 2 is gentle, 4 is sharp.
ActionPtr easeIn(ActionPtr action, float rate = 2);
ActionPtr easeOut(ActionPtr action, float rate = 2);
ActionPtr easeInOut(ActionPtr action, float rate = 2);
ActionPtr overshoot(ActionPtr action); // a little too far, then back
ActionPtr elastic(ActionPtr action);   // swings around its goal, less and less
float overshootAt(float part);         // the curve of `overshoot`, which timelines have too

ActionPtr sequenceOf(std::vector<ActionPtr> actions);
ActionPtr togetherOf(std::vector<ActionPtr> actions); // ends with the longest

template <class... Actions>
std::vector<ActionPtr> actionList(Actions... actions)
{
	std::vector<ActionPtr> list;
	(list.push_back(std::move(actions)), ...);
	return list;
}

template <class... Actions>
ActionPtr sequence(Actions... actions)
{
	return sequenceOf(actionList(std::move(actions)...));
}

template <class... Actions>
ActionPtr together(Actions... actions)
{
	return togetherOf(actionList(std::move(actions)...));
}
