#include "engine/scene/node.h"

#include "core/log.h"
#include "engine/draw/canvas.h"
#include "engine/scene/actions.h"
#include "engine/scene/animations.h"
#include "engine/scene/timelines.h"
#include "engine/scene/touch.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace
{
constexpr int end_of_absent_timeline = -2014; // tag of the action that calls its `on_end`

void callCopy(const std::function<void()>& function)
{
	if (const std::function<void()> copy = function) // it may replace or clear itself
		copy();
}
}

// An action that a node is running. It keeps its own clock, so that it goes on from where it stood after its
// node was off the screen, and catches up exactly when frames were skipped.
class RunningAction : public Animation
{
public:
	RunningAction(Node& node, ActionPtr action, int its_tag)
		: tag(its_tag), node_(node), action_(std::move(action))
	{
		continueFrom(momentNow());
	}

	void continueFrom(double time)
	{
		clock_ = time;
		event = time + action_->secondsToEvent();
	}

	void goOn() override
	{
		const NodePtr alive = node_.weak_from_this().lock(); // a step may remove the node
		const double seconds = gameTime() - clock_;
		clock_ = gameTime();
		if (!std::exchange(begun_, true))
			action_->begin(node_);
		const bool ended = action_->advance(node_, seconds).has_value();
		if (over)
			return;
		if (ended)
			node_.forget(*this);
		else if (event <= clock_ + time_rounding)
			event = clock_ + action_->secondsToEvent();
	}

	const int tag;

private:
	Node& node_;
	ActionPtr action_;
	double clock_ = 0;
	bool begun_ = false;
};

// Calls `advance` of a node that moves by itself.
class FrameCalls : public Animation
{
public:
	explicit FrameCalls(Node& node) : clock(gameTime()), node_(node) {}

	void goOn() override
	{
		const NodePtr alive = node_.weak_from_this().lock();
		const double seconds = gameTime() - std::exchange(clock, gameTime());
		node_.advance(seconds);
		event = gameTime() + node_.secondsToEvent();
	}

	double clock;

private:
	Node& node_;
};

Node::Node() = default;

Node::~Node()
{
	for (const NodePtr& child : children_)
		child->parent_ = nullptr;
	for (const auto& action : actions_)
		action->over = true;
	if (frame_calls_)
		frame_calls_->over = true;
}

NodePtr makeNode(Point position)
{
	auto node = std::make_shared<Node>();
	node->position = position;
	return node;
}

// --- the tree ---

void Node::insertSorted(NodePtr child)
{
	const auto above = std::upper_bound(children_.begin(), children_.end(), child->z_,
		[](int z, const NodePtr& other) { return z < other->z_; });
	child->parent_ = this;
	children_.insert(above, std::move(child));
	Timelines::treeChanged();
}

NodePtr Node::takeOut()
{
	auto& siblings = parent_->children_;
	const auto place = std::find_if(
		siblings.begin(), siblings.end(), [this](const NodePtr& node) { return node.get() == this; });
	NodePtr self = std::move(*place);
	siblings.erase(place);
	parent_ = nullptr;
	Timelines::treeChanged();
	return self;
}

bool Node::isAbove(const Node& other) const
{
	for (const Node* node = &other; node; node = node->parent_)
		if (node == this)
			return true;
	return false;
}

void Node::addChild(NodePtr child, int z)
{
	if (!child || child->isAbove(*this))
		return logerror("a node cannot take", child ? "a node above it" : "nothing", "as its child:", name);
	if (child->parent_)
		return child->moveTo(*this, z);
	child->z_ = z;
	Node& added = *child;
	insertSorted(std::move(child));
	if (running_)
		added.enter();
}

void Node::addChild(NodePtr child, int z, int child_tag)
{
	if (child)
		child->tag = child_tag;
	addChild(std::move(child), z);
}

void Node::setZ(int z)
{
	z_ = z;
	if (Node* parent = parent_)
		parent->insertSorted(takeOut());
}

void Node::remove()
{
	const NodePtr alive = weak_from_this().lock();
	exit();
	const NodePtr self = parent_ ? takeOut() : nullptr;
	endAll();
}

void Node::removeChildren()
{
	while (!children_.empty())
		children_.back()->remove();
}

void Node::removeChildren(int child_tag)
{
	while (Node* tagged = child(child_tag))
		tagged->remove();
}

void Node::moveTo(Node& new_parent, int z)
{
	if (isAbove(new_parent))
		return logerror("a node cannot move into its own branch:", name);
	const NodePtr self = parent_ ? takeOut() : shared_from_this();
	z_ = z;
	new_parent.insertSorted(self);
	if (new_parent.running_)
		enter();
	else
		exit();
}

const std::vector<NodePtr>& Node::children() const
{
	showPresent();
	return children_;
}

Node* Node::child(int child_tag) const
{
	for (const NodePtr& child : children())
		if (child->tag == child_tag)
			return child.get();
	return nullptr;
}

Node* Node::path(std::initializer_list<int> tags) const
{
	const Node* node = this;
	for (const int next : tags)
		if (node = node->child(next); !node)
			return nullptr;
	return const_cast<Node*>(node);
}

bool Node::isShown() const
{
	showPresent();
	for (const Node* node = this; node; node = node->parent_)
		if (!node->visible)
			return false;
	return true;
}

// --- places ---

Transform Node::toParent() const
{
	const Point stretch{scale.x * squash.x, scale.y * squash.y};
	Transform place{stretch.x, 0, 0, stretch.y, position.x, position.y};
	if (rotation != 0)
	{
		const float angle = -rotation * std::numbers::pi_v<float> / 180;
		const float cosine = std::cos(angle), sine = std::sin(angle);
		place.a = cosine * stretch.x;
		place.b = sine * stretch.x;
		place.c = -sine * stretch.y;
		place.d = cosine * stretch.y;
	}
	const Point stand{anchor.x * size.width, anchor.y * size.height};
	place.tx -= place.a * stand.x + place.c * stand.y;
	place.ty -= place.b * stand.x + place.d * stand.y;
	return place;
}

Transform Node::toScreen() const
{
	showPresent();
	Transform place = toParent();
	for (const Node* node = parent_; node; node = node->parent_)
		place = node->toParent() * place;
	return place;
}

Point Node::convertTo(const Node& other, Point local) const
{
	return other.toScreen().inverse()(toScreen()(local));
}

Point Node::positionIn(const Node& other) const
{
	showPresent();
	return parent_ ? parent_->convertTo(other, position) : other.toScreen().inverse()(position);
}

bool Node::contains(Point screen) const
{
	const Transform place = toScreen();
	const bool has_area = place.a * place.d != place.b * place.c;
	return has_area && Rect{0, 0, size.width, size.height}.contains(place.inverse()(screen));
}

// --- actions ---

void Node::run(ActionPtr action, int action_tag)
{
	if (!action)
		return;
	actions_.push_back(std::make_shared<RunningAction>(*this, std::move(action), action_tag));
	if (running_)
		startAnimation(actions_.back());
}

void Node::forget(RunningAction& action)
{
	action.over = true;
	std::erase_if(actions_, [&](const auto& mine) { return mine.get() == &action; });
}

void Node::stopActions()
{
	for (const auto& action : actions_)
		action->over = true;
	const auto stopped = std::exchange(actions_, {});
}

void Node::stopActions(int action_tag)
{
	for (std::size_t i = actions_.size(); i-- > 0;)
	{
		if (i >= actions_.size() || actions_[i]->tag != action_tag)
			continue;
		const std::shared_ptr<RunningAction> stopped = actions_[i];
		forget(*stopped);
	}
}

bool Node::isActing() const
{
	return !actions_.empty();
}

void Node::everyFrame(bool on)
{
	if (!on)
	{
		if (const auto calls = std::exchange(frame_calls_, nullptr))
			calls->over = true;
		return;
	}
	if (!frame_calls_)
		frame_calls_ = std::make_shared<FrameCalls>(*this);
	frame_calls_->event = gameTime() + secondsToEvent();
	if (running_)
		startAnimation(frame_calls_);
}

// --- timelines and members ---

Timelines& Node::timelines()
{
	if (!timelines_)
		timelines_ = std::make_unique<Timelines>(*this);
	return *timelines_;
}

void Node::play(std::string_view timeline, std::function<void()> on_end)
{
	stopActions(end_of_absent_timeline);
	if (timelines_ && timelines_->has(timeline))
		return timelines_->play(timeline, std::move(on_end));
	logMissing("timeline", timeline, "of", timelines_ ? timelines_->layout() : name);
	if (on_end)
		run(call(std::move(on_end)), end_of_absent_timeline);
}

float Node::timelineLength(std::string_view timeline) const
{
	return timelines_ ? timelines_->length(timeline) : 0;
}

const std::string& Node::timelinePlaying() const
{
	static const std::string none;
	return timelines_ ? timelines_->playing() : none;
}

void Node::stopTimeline()
{
	stopActions(end_of_absent_timeline);
	if (timelines_)
	{
		timelines_->show();
		timelines_->stop();
	}
}

void Node::takeTimelines(const Node& model)
{
	if (model.timelines_)
		timelines().takeFrom(*model.timelines_);
}

Node* Node::member(std::string_view member_name) const
{
	showPresent();
	return findMember(member_name);
}

// First among what this layout names, then inside the layouts that it holds.
Node* Node::findMember(std::string_view member_name) const
{
	const auto search = [member_name](const auto& self, const Node& node, bool nested) -> Node*
	{
		for (const NodePtr& child : node.children_)
		{
			if (!nested && child->name == member_name)
				return child.get();
			if (child->timelines_ && !nested)
				continue;
			if (Node* found = child->timelines_ ? child->findMember(member_name) : self(self, *child, nested))
				return found;
		}
		return nullptr;
	};
	Node* own = search(search, *this, false);
	return own ? own : search(search, *this, true);
}

// Lets the timelines write what they show now: until they end, they only do so when somebody looks.
void Node::showPresent() const
{
	for (const Node* node = this; node; node = node->parent_)
		if (node->timelines_)
			node->timelines_->show();
}

// --- touch ---

void Node::setTouch(TouchHandler handler)
{
	touch_ = std::make_unique<TouchHandler>(std::move(handler));
}

// --- life ---

void Node::enter()
{
	if (std::exchange(running_, true))
		return;
	const NodePtr alive = weak_from_this().lock();
	for (const auto& action : actions_)
	{
		action->continueFrom(momentNow());
		startAnimation(action);
	}
	if (frame_calls_)
	{
		frame_calls_->clock = momentNow();
		everyFrame(true);
	}
	if (timelines_)
		timelines_->resume();
	entered();
	callCopy(on_enter);

	// Children may come and go while they enter.
	for (std::size_t i = 0; running_ && i < children_.size();)
	{
		if (children_[i]->running_)
		{
			++i;
			continue;
		}
		const NodePtr child = children_[i];
		child->enter();
		if (i >= children_.size() || children_[i] != child)
			i = 0;
	}
}

void Node::exit()
{
	if (!running_)
		return;
	const NodePtr alive = weak_from_this().lock();
	running_ = false; // a child that is added from now on does not enter
	for (std::size_t i = 0; i < children_.size();)
	{
		if (!children_[i]->running_)
		{
			++i;
			continue;
		}
		const NodePtr child = children_[i];
		child->exit();
		if (i >= children_.size() || children_[i] != child)
			i = 0;
	}
	for (const auto& action : actions_)
		action->over = true;
	if (frame_calls_)
		frame_calls_->over = true;
	if (timelines_)
		timelines_->pause();
	touchesLeave(*this);
	exited();
	callCopy(on_exit);
}

void Node::leaveScene()
{
	exit();
	stopActions();
	if (timelines_)
		timelines_->leaveScene();
	for (std::size_t i = 0; i < children_.size(); ++i)
		NodePtr(children_[i])->leaveScene();
}

void Node::beginNewLife()
{
	endAll();
}

void Node::endAll()
{
	stopActions();
	if (timelines_)
		timelines_->stop();
	lifetime_.renew();
	for (std::size_t i = 0; i < children_.size(); ++i)
		NodePtr(children_[i])->endAll();
}

void Node::drawTree(Canvas& canvas) const
{
	if (!visible || opacity <= 0)
		return;
	if (timelines_)
		timelines_->show();
	canvas.push(toParent(), opacity);
	auto child = children_.begin();
	for (; child != children_.end() && (*child)->z_ < 0; ++child)
		(*child)->drawTree(canvas);
	draw(canvas);
	for (; child != children_.end(); ++child)
		(*child)->drawTree(canvas);
	canvas.pop();
}
