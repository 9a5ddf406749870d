#include "engine/scene/list_view.h"

#include "core/log.h"
#include "engine/scene/layout.h"
#include "engine/scene/touch.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float drag_start = 8;  // points that a press moves before it becomes a scroll
constexpr float friction = 2.2f; // after a second, a fling has e^-friction of its speed left
constexpr float slowest = 12;    // points a second: here a fling stops
constexpr float fastest = 4000;
constexpr float give = 0.45f;         // how much of a drag the ends give way to
constexpr float spring = 13;          // how hard they pull back
constexpr float speed_memory = 0.05f; // seconds of a drag that make the speed of its fling
constexpr float stopping_speed = 60;  // a touch on a list that is faster only stops it
constexpr float notch = 64;           // points that a wheel's notch moves a list
constexpr float notch_seconds = 0.12f;
}

ListView::ListView(Size window, Way way, Source source, Fill fill)
	: ClipWindow(window), way_(way), fill_(fill), source_(std::move(source)), content_(makeNode())
{
	addChild(content_);
	TouchHandler handler;
	handler.priority = popup_priority;
	handler.follows = true;
	handler.covers = [this](Point at)
	{
		touch_->swallow = swallow;
		return contains(at);
	};
	handler.began = [this](const Touch& touch) { return began(touch); };
	handler.moved = [this](const Touch& touch) { moved(touch); };
	handler.ended = [this](const Touch& touch) { ended(touch); };
	handler.cancelled = [this](const Touch&) { letGo(); };
	setTouch(std::move(handler));
	reload();
}

// --- cells ---

void ListView::showRows(int count, RowCall fill, RowCall tapped)
{
	source_.count = [count] { return count; };
	source_.cell_length = [this](int) { return row_length; };
	source_.cell = [this, fill = std::move(fill)](int index) -> NodePtr
	{
		const NodePtr row = buildLayout(row_layout);
		if (!row)
			return nullptr;
		const NodePtr cell = makeNode();
		row->position +=
			(way_ == Way::vertical ? Point{size.width, row_length} : Point{row_length, size.height}) * 0.5f;
		cell->addChild(row, 0, index);
		fill(index, *row);
		return cell;
	};
	source_.tapped = [tapped = std::move(tapped)](int index, Node& cell)
	{
		if (tapped)
			tapped(index, *cell.child(index));
	};
	reload();
}

void ListView::reload()
{
	const int count = source_.count ? std::max(source_.count(), 0) : 0;
	starts_.assign(1, 0);
	for (int i = 0; i < count; ++i)
		starts_.push_back(starts_.back() + std::max(source_.cell_length(i), 0.0f));
	for (const auto& [index, cell] : std::exchange(cells_, {}))
		cell->remove();
	first_ = 0;
	last_ = -1;
	if (motion_ == Motion::rest)
		offset_ = std::clamp(offset_, 0.0f, maxOffset());
	glide_to_ = std::min(glide_to_, maxOffset());
	place();
}

void ListView::reloadCell(int index)
{
	const auto found = cells_.find(index);
	if (found == cells_.end())
		return;
	const NodePtr old = found->second;
	cells_.erase(found);
	old->remove();
	place();
}

Node* ListView::cellAt(int index) const
{
	const auto found = cells_.find(index);
	return found == cells_.end() || index < first_ || index > last_ ? nullptr : found->second.get();
}

int ListView::cellUnder(Point screen) const
{
	if (!contains(screen))
		return -1;
	const Point at = content_->toScreen().inverse()(screen);
	const float place = way_ == Way::vertical ? at.y : at.x;
	const bool backwards = (way_ == Way::vertical) == (fill_ == Fill::from_top);
	const auto after = std::upper_bound(starts_.begin(), starts_.end(), backwards ? -place : place);
	return after == starts_.begin() || after == starts_.end() ? -1
															  : static_cast<int>(after - starts_.begin()) - 1;
}

float ListView::cellStart(int index) const
{
	return starts_[std::clamp(index, 0, static_cast<int>(starts_.size()) - 1)];
}

float ListView::viewLength() const
{
	return way_ == Way::vertical ? size.height : size.width;
}

float ListView::maxOffset() const
{
	return std::max(starts_.back() - viewLength(), 0.0f);
}

// Moves the content, builds the cells that come into view and takes down those that left it.
void ListView::place()
{
	const bool from_top = fill_ == Fill::from_top;
	if (way_ == Way::vertical)
		content_->position = {0, from_top ? size.height + offset_ : -offset_};
	else
		content_->position = {from_top ? -offset_ : size.width + offset_, 0};

	const int count = static_cast<int>(starts_.size()) - 1;
	const auto cellAtOffset = [&](float offset)
	{
		return static_cast<int>(std::upper_bound(starts_.begin(), starts_.end(), offset) - starts_.begin()) -
			1;
	};
	const int first = std::max(cellAtOffset(offset_), 0);
	const int last = std::min(cellAtOffset(offset_ + viewLength() - 0.01f), count - 1);
	first_ = first;
	last_ = last;

	std::vector<NodePtr> left;
	for (auto cell = cells_.begin(); cell != cells_.end();)
	{
		const bool in_view = cell->first >= first && cell->first <= last;
		if (keep_cells)
			cell->second->visible = in_view;
		if (in_view || keep_cells)
		{
			++cell;
			continue;
		}
		left.push_back(cell->second);
		cell = cells_.erase(cell);
	}
	for (const NodePtr& cell : left)
		cell->remove();
	buildCells(first, last);
}

void ListView::buildCells(int first, int last)
{
	for (int i = first; i <= last; ++i)
	{
		if (cells_.contains(i))
			continue;
		const NodePtr cell = source_.cell(i);
		if (!cell)
			continue;
		if (cells_.contains(i) || i < first_ || i > last_)
			return; // the list was moved while the cell was built
		const bool from_top = fill_ == Fill::from_top;
		const float start = starts_[i], end = starts_[i + 1];
		const Point corner =
			way_ == Way::vertical ? Point{0, from_top ? -end : start} : Point{from_top ? start : -end, 0};
		cell->position = corner +
			Point{cell->anchor.x * cell->size.width * cell->scale.x,
				cell->anchor.y * cell->size.height * cell->scale.y};
		cells_[i] = cell;
		content_->addChild(cell, cell->z()); // a cell may reach over its neighbours
	}
}

// --- scrolling ---

void ListView::scrollTo(float offset)
{
	if (offset == offset_)
		return;
	offset_ = offset;
	place();
	if (const auto told = on_scroll)
		told(offset_);
}

void ListView::setOffset(float offset, float seconds)
{
	turned_ = 0;
	offset = std::clamp(offset, 0.0f, maxOffset());
	if (seconds <= 0)
	{
		setMotion(Motion::rest);
		return scrollTo(offset);
	}
	glide_from_ = offset_;
	glide_to_ = offset;
	glide_seconds_ = seconds;
	glided_ = 0;
	setMotion(Motion::glide);
}

void ListView::setMotion(Motion motion)
{
	motion_ = motion;
	if (motion == Motion::rest)
		speed_ = 0;
	everyFrame(motion != Motion::rest);
}

void ListView::advance(double seconds)
{
	if (motion_ == Motion::held)
	{
		const float latest = std::exchange(dragged_, 0.0f) / static_cast<float>(seconds);
		speed_ += (latest - speed_) * static_cast<float>(std::min(seconds / speed_memory, 1.0));
		return;
	}
	// The same way at every frame rate: the curves below are followed in small steps.
	constexpr double step = 1.0 / 120;
	while (seconds > 0 && motion_ != Motion::rest)
	{
		moveBy(std::min(seconds, step));
		seconds -= step;
	}
}

void ListView::moveBy(double seconds)
{
	const float dt = static_cast<float>(seconds);
	if (motion_ == Motion::glide)
	{
		glided_ += seconds;
		const float left = 1 - static_cast<float>(std::min(glided_ / glide_seconds_, 1.0));
		const float to = glide_to_ + (glide_from_ - glide_to_) * left * left * left;
		if (left <= 0)
			setMotion(Motion::rest);
		return scrollTo(to);
	}

	const float end = std::clamp(offset_, 0.0f, maxOffset());
	float beyond = offset_ - end;
	if (beyond == 0)
	{
		speed_ *= std::exp(-friction * dt);
		if (std::abs(speed_) < slowest)
			return setMotion(Motion::rest);
		return scrollTo(offset_ + speed_ * dt);
	}
	// Beyond an end: a spring that comes back without swinging.
	speed_ += (-spring * spring * beyond - 2 * spring * speed_) * dt;
	beyond += speed_ * dt;
	const bool is_back = std::abs(beyond) < 0.3f || (beyond > 0) != (offset_ > end);
	if (is_back)
		setMotion(Motion::rest);
	scrollTo(is_back ? end : end + beyond);
}

double ListView::secondsToEvent() const
{
	return motion_ == Motion::rest ? std::numeric_limits<double>::infinity() : 0; // cells come and go
}

// --- the finger ---

float ListView::along(Point way) const
{
	const float distance = way_ == Way::vertical ? way.y : -way.x;
	return fill_ == Fill::from_top ? distance : -distance;
}

bool ListView::began(const Touch& touch)
{
	pressed_ = !touch.taken;
	last_touch_ = touch.at;
	dragged_ = turned_ = 0;
	if (!draggable)
		return true;
	if (motion_ != Motion::rest)
	{
		// A finger on a running list stops it and is no tap.
		if (std::abs(speed_) > stopping_speed || motion_ == Motion::glide)
		{
			pressed_ = false;
			takeTouchOver(touch, *this);
		}
		takeGrip();
		speed_ = 0;
		setMotion(Motion::held);
	}
	return true;
}

void ListView::moved(const Touch& touch)
{
	if (!draggable)
		return;
	if (length(touch.at - touch.start) > drag_start)
		pressed_ = false;
	if (motion_ != Motion::held && !becomesDrag(touch))
	{
		last_touch_ = touch.at;
		return;
	}
	const Transform to_list = toScreen().inverse();
	const float step = along(to_list(touch.at) - to_list(last_touch_));
	last_touch_ = touch.at;
	if (step == 0)
		return;
	takeTouchOver(touch, *this);
	const float way = along(touch.at - touch.start);
	if (std::abs(way) >= drag_start) // else it is a tap that stops a running list
		beginNewRowOfTaps();
	if (on_scroll_by_hand)
		on_scroll_by_hand(way);
	grip_ += step;
	dragged_ += step;
	const float end = std::clamp(grip_, 0.0f, maxOffset());
	scrollTo(end + (grip_ - end) * give);
}

// A press becomes a drag once it has gone far enough, and further along the list than across it. The list
// follows from the very point where that happened: a quick finger is reported only a few times on its way.
bool ListView::becomesDrag(const Touch& touch)
{
	const auto across = [this](Point way) { return way_ == Way::vertical ? way.x : way.y; };
	const Point before = last_touch_ - touch.start, now = touch.at - touch.start;
	const float mine = std::abs(along(now)), other = std::abs(across(now));
	if (mine < drag_start || mine < other)
		return false;
	const float mine_before = along(before) * std::copysign(1.0f, along(now));
	const float other_before = across(before) * std::copysign(1.0f, across(now));
	// The part of this step after which `mine` has caught up with what it must reach.
	const auto caughtUp = [&](float goal_before, float goal)
	{
		const float behind = goal_before - mine_before;
		return behind <= 0 ? 0 : behind / (behind + mine - goal);
	};
	last_touch_ = between(
		last_touch_, touch.at, std::max(caughtUp(drag_start, drag_start), caughtUp(other_before, other)));
	takeGrip();
	setMotion(Motion::held);
	takeTouchOver(touch, *this);
	return true;
}

void ListView::takeGrip()
{
	const float end = std::clamp(offset_, 0.0f, maxOffset());
	grip_ = end + (offset_ - end) / give;
}

void ListView::ended(const Touch& touch)
{
	const bool tapped = pressed_;
	letGo();
	if (!tapped || !source_.tapped)
		return;
	const int index = cellUnder(touch.at);
	if (const auto cell = cells_.find(index); cell != cells_.end())
	{
		const NodePtr alive = cell->second;
		const auto told = source_.tapped;
		told(index, *alive);
	}
}

void ListView::letGo()
{
	pressed_ = false;
	if (motion_ != Motion::held)
		return;
	speed_ = std::clamp(speed_, -fastest, fastest);
	setMotion(Motion::fling);
}

void ListView::entered()
{
	place();
}

void ListView::exited()
{
	if (motion_ == Motion::glide)
		offset_ = glide_to_;
	offset_ = std::clamp(offset_, 0.0f, maxOffset());
	setMotion(Motion::rest);
}

// --- the wheel ---

// A wheel moves the view, where a finger moves the content. Most have one axis: it serves sideways lists too.
void ListView::turn(Point notches)
{
	if (!draggable || motion_ == Motion::held)
		return;
	const float sideways = notches.x != 0 ? notches.x : -notches.y;
	const float way = along(way_ == Way::vertical ? Point{0, -notches.y} : Point{-sideways, 0});
	const float from = motion_ == Motion::glide ? glide_to_ : offset_;
	const float to = std::clamp(from + way * notch, 0.0f, maxOffset());
	if (to == from)
		return;
	const float turned = turned_ + to - from;
	setOffset(to, notch_seconds);
	turned_ = turned;
	if (on_scroll_by_hand)
		on_scroll_by_hand(turned_);
}

namespace
{
ListView* listAround(Node* node)
{
	while (node && !dynamic_cast<ListView*>(node))
		node = node->parent();
	return static_cast<ListView*>(node);
}

// One that lets touches through to what lies behind it.
ListView* listOn(const Node& node, Point at)
{
	const std::vector<NodePtr>& children = node.children();
	for (auto child = children.rbegin(); child != children.rend(); ++child)
	{
		if (!(*child)->visible || !(*child)->touchable || !(*child)->letsTouchIn(at))
			continue;
		if (ListView* inner = listOn(**child, at))
			return inner;
		if (auto* list = dynamic_cast<ListView*>(child->get()))
			return list;
	}
	return nullptr;
}
}

void wheelTurned(Point at, Point notches)
{
	beginNewRowOfTaps();
	Node* owner = isFingerDown() ? nullptr : touchOwnerAt(at);
	if (!owner)
		return;
	ListView* list = listAround(owner);
	if (!list)
		list = listOn(*owner, at);
	if (list)
		list->turn(notches);
}
