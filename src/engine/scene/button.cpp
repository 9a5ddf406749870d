#include "engine/scene/actions.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "engine/sound.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr float finger_margin = 8; // points around the button that still count as the button

// How a press feels: down at once, back with a swing.
constexpr Point pressed_squash{0.93f, 0.9f};
constexpr float press_seconds = 0.05f;
constexpr float release_seconds = 0.28f;
constexpr float press_glow = 0.22f;
constexpr int feel_tag = -2015; // of the actions that show it

constexpr Color no_art_for_disabled{150, 150, 150};
constexpr float sign_on_grey = 0.5f; // the opacity of a coin or an arrow on a disabled button

// To the box's nearest side; 0 within it.
float distanceToBox(Point at, Size box)
{
	return std::max({-at.x, at.x - box.width, -at.y, at.y - box.height, 0.0f});
}

float scaleOnScreen(const Node& node)
{
	const Transform place = node.toScreen();
	return std::hypot(place.a, place.b);
}

// The words on a button stay easy to read: only their outline turns grey.
void fadeSigns(const Button& button, bool faded)
{
	for (const NodePtr& child : button.children())
		if (auto* words = dynamic_cast<Label*>(child.get()))
			words->on_grey = faded;
		else if (child.get() != &button.picture() && dynamic_cast<const Sprite*>(child.get()))
			child->opacity = faded ? sign_on_grey : 1;
}
}

Button::Button(std::string_view normal, std::string_view pressed, std::string_view disabled)
	: picture_(std::make_shared<Sprite>())
{
	anchor = {0.5f, 0.5f};
	addChild(picture_, -1);
	setPictures(normal, pressed, disabled);

	TouchHandler handler;
	handler.priority = popup_priority;
	handler.covers = [this](Point at) { return enabled_ && isNear(at); };
	handler.distance = [this](Point at) { return distanceTo(at) * scaleOnScreen(*this); };
	handler.began = [this](const Touch&)
	{
		click();
		press();
		return true;
	};
	handler.moved = [this](const Touch& touch)
	{
		if (const bool over = isNear(touch.at); over != held_)
			over ? press() : letGo();
	};
	handler.ended = [this](const Touch&)
	{
		if (!held_)
			return;
		letGo();
		if (const Handler tapped = on_tap; tapped && enabled_)
			tapped(tag, this);
	};
	handler.cancelled = [this](const Touch&) { letGo(); };
	setTouch(std::move(handler));
}

void Button::setEnabled(bool enabled)
{
	enabled_ = enabled;
	if (!enabled)
		letGo();
	showState();
}

void Button::showGrey(bool grey)
{
	grey_ = grey;
	showState();
}

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled)
{
	normal_ = normal;
	pressed_ = pressed;
	disabled_ = disabled;
	showState();
}

void Button::setBox(Size box, float corner)
{
	box_ = box;
	picture_->corner = corner;
	showState();
}

void Button::showState()
{
	const bool is_grey = grey_ || !enabled_;
	const std::string& wanted = is_grey ? disabled_ : held_ ? pressed_ : normal_;
	const std::string& frame = wanted.empty() ? normal_ : wanted;
	if (picture_->frame() != frame)
		picture_->setFrame(frame);
	picture_->color = is_grey && disabled_.empty() ? no_art_for_disabled : Color{};
	if (!disabled_.empty() && disabled_ != normal_)
		fadeSigns(*this, is_grey);
	if (box_)
		picture_->size = *box_;
	if (held_)
		return; // a pressed picture of another size moves nothing
	size = picture_->size;
	picture_->position = {size.width / 2, size.height / 2};
}

void Button::click()
{
	if (!sound.empty())
		playEffect(sound);
}

void Button::press()
{
	held_ = true;
	showState();
	stopActions(feel_tag);
	const float glow = glow_;
	run(together(squashTo(press_seconds, pressed_squash),
			during(press_seconds, [this, glow](float part) { glow_ = glow + (press_glow - glow) * part; })),
		feel_tag);
}

void Button::letGo()
{
	if (!held_)
		return;
	held_ = false;
	showState();
	stopActions(feel_tag);
	const float glow = glow_;
	run(together(overshoot(squashTo(release_seconds, {1, 1})),
			during(release_seconds / 2, [this, glow](float part) { glow_ = glow * (1 - part); })),
		feel_tag);
}

void Button::tap()
{
	if (!enabled_)
		return;
	const NodePtr alive = weak_from_this().lock();
	click();
	press();
	letGo();
	if (const Handler tapped = on_tap)
		tapped(tag, this);
}

// A button that left the screen while it was pressed comes back as if it had been let go.
void Button::entered()
{
	stopActions(feel_tag);
	held_ = false;
	glow_ = 0;
	squash = {1, 1};
	showState();
}

// In the button's own points. Words that were given to it, such as its name below, belong to its picture.
float Button::distanceTo(Point screen) const
{
	const Point at = toScreen().inverse()(screen);
	float nearest = distanceToBox(at, size);
	for (const NodePtr& child : children())
		if (child->visible && dynamic_cast<const Label*>(child.get()) && child->size.width > 0)
			nearest = std::min(nearest, distanceToBox(child->toParent().inverse()(at), child->size));
	return nearest;
}

bool Button::isNear(Point screen) const
{
	return distanceTo(screen) <= finger_margin;
}

void Button::draw(Canvas& canvas) const
{
	if (glow_ <= 0 || picture_->frame().empty())
		return;
	const Ink light{.color = {}, .opacity = glow_, .light = true};
	const Rect box{0, 0, size.width, size.height};
	if (picture_->corner > 0)
		canvas.panel(picture_->frame(), box, picture_->corner, light);
	else
		canvas.picture(picture_->frame(), box, light);
}
