// A newcomer who does what a lesson asks and nothing else.
#pragma once

#include "engine/scene/widgets.h"
#include "playtest/button_names.h"
#include "runtime/reports.h"
#include "runtime/screens/level.h"
#include "runtime/screens/tutorial.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"

#include <optional>

struct Stroke
{
	Point from, to; // the same for a tap
};

inline const Button* buttonOfLesson()
{
	for (const Button* button : visibleButtons())
		if (checkIsRookieStep() && button->handler_name != handlerOf("lesson.skip") && canBePressed(*button))
			return button;
	return nullptr;
}

// None while the lesson asks for nothing.
inline std::optional<Stroke> whatTheLessonAsks()
{
	constexpr Point anywhere{8, 470};
	if (const std::optional<TaughtMove> move = taughtMove())
	{
		const Cell from = move->from, to = move->to();
		if (!PVECheckCanTouch())
			return {};
		return Stroke{*cellOnScreen(from.row, from.col), *cellOnScreen(to.row, to.col)};
	}
	if (const Button* button = buttonOfLesson())
		return Stroke{middleOnScreen(*button), middleOnScreen(*button)};
	if (isMaskTapArmed() || (checkIsRookieStep() && currRookieStep() == "103"))
		return Stroke{anywhere, anywhere};
	return {};
}

// `wait` lets some seconds pass, `make` makes a stroke. False when the lesson has asked for nothing for a
// long time: it is over, or stuck if its mask is still there.
template <class Wait, class Make>
bool followLesson(const Wait& wait, const Make& make)
{
	constexpr double glance = 0.5;
	constexpr double patience = 15;
	for (double waited = 0; waited < patience; waited += glance)
	{
		wait(glance);
		if (const std::optional<Stroke> stroke = whatTheLessonAsks())
		{
			make(*stroke);
			return true;
		}
	}
	return false;
}
