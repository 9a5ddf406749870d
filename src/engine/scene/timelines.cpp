#include "engine/scene/timelines.h"

#include "core/log.h"
#include "engine/scene/actions.h"
#include "engine/scene/animations.h"
#include "engine/scene/node.h"
#include "engine/scene/widgets.h"
#include "engine/sound.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

namespace
{
using Ease = Timelines::Ease;
using Change = Timelines::Change;
using Look = Timelines::Look;
using Key = Timelines::Key;
using Track = Timelines::Track;

unsigned tree_state = 1;
std::function<void(Node&, const std::string&)> key_function;

float eased(Ease ease, float part)
{
	switch (ease)
	{
	case Ease::in_out:
		return part * part * (3 - 2 * part);
	case Ease::in:
		return part * part;
	case Ease::out:
		return part * (2 - part);
	case Ease::over:
		return overshootAt(part);
	case Ease::line:
		return part;
	case Ease::jump:
		return part < 1 ? 0 : 1;
	}
	return part;
}

// The last key whose time has come, or the first one before that.
const Key& keyAt(const Track& track, float seconds)
{
	const Key* key = &track.keys.front();
	for (const Key& next : track.keys)
	{
		if (next.time > seconds + static_cast<float>(time_rounding))
			break;
		key = &next;
	}
	return *key;
}

Look lookAt(const Track& track, float seconds)
{
	const Key& from = keyAt(track, seconds);
	const Key* to = &from + 1;
	if (to == &track.keys.back() + 1 || seconds <= from.time || to->time <= from.time)
		return {from.look.x, from.look.y, from.look.z, {}};
	const float part = eased(to->ease, (seconds - from.time) / (to->time - from.time));
	const auto mixed = [part](float a, float b) { return a + (b - a) * part; };
	return {
		mixed(from.look.x, to->look.x), mixed(from.look.y, to->look.y), mixed(from.look.z, to->look.z), {}};
}

std::uint8_t channel(float value)
{
	return static_cast<std::uint8_t>(std::clamp(std::lround(value), 0l, 255l));
}

Look read(const Node& node, Change change)
{
	switch (change)
	{
	case Change::place:
	case Change::way:
		return {node.position.x, node.position.y, 0, {}};
	case Change::scale:
		return {node.scale.x, node.scale.y, 0, {}};
	case Change::turn:
		return {node.rotation, 0, 0, {}};
	case Change::opacity:
		return {node.opacity, 0, 0, {}};
	case Change::color:
		return {float(node.color.red), float(node.color.green), float(node.color.blue), {}};
	case Change::art:
		if (const auto* sprite = dynamic_cast<const Sprite*>(&node))
			return {0, 0, 0, sprite->frame()};
		return {};
	case Change::visible:
		return {node.visible ? 1.0f : 0.0f, 0, 0, {}};
	}
	return {};
}

void setArt(Node& node, const std::string& frame)
{
	if (auto* sprite = dynamic_cast<Sprite*>(&node); sprite && sprite->frame() != frame)
		sprite->setFrame(frame);
}

void give(Node& node, Change change, const Look& look)
{
	switch (change)
	{
	case Change::place:
	case Change::way:
		node.position = {look.x, look.y};
		break;
	case Change::scale:
		node.scale = {look.x, look.y};
		break;
	case Change::turn:
		node.rotation = look.x;
		break;
	case Change::opacity:
		node.opacity = look.x;
		break;
	case Change::color:
		node.color = {channel(look.x), channel(look.y), channel(look.z)};
		break;
	case Change::art:
		setArt(node, look.art);
		break;
	case Change::visible:
		node.visible = look.x > 0;
		break;
	}
}

bool sameField(Change a, Change b)
{
	const auto field = [](Change change) { return change == Change::way ? Change::place : change; };
	return field(a) == field(b);
}
}

bool isPathOfTags(std::string_view target)
{
	return target.find_first_not_of("0123456789/") == target.npos;
}

// A value that a timeline has changed. When another timeline takes over that does not know it, the value goes
// back to where it rested, unless the game has written it meanwhile.
struct Timelines::Moved
{
	int target = 0;
	Change change = Change::place;
	bool written = false;
	Look rest;
	Look last;
};

class Timelines::Playing : public Animation
{
public:
	Playing(Timelines& owner, std::shared_ptr<const Book> book, const Timeline& its_timeline,
		std::function<void()> its_end)
		: timeline(its_timeline), on_end(std::move(its_end)), owner_(owner), book_(std::move(book))
	{
	}

	void goOn() override { owner_.goOn(*this); }

	// `due`: when there is something to do next. `event`: when more than the picture changes next.
	void plan()
	{
		const double end = begun + timeline.length;
		const double cue = next_cue < timeline.cues.size() ? begun + timeline.cues[next_cue].time : never;
		const bool goes_round = timeline.loop && timeline.length > 0;
		const bool next_round_matters = on_end || (goes_round && !timeline.cues.empty());
		due = std::min(cue, goes_round && !next_round_matters ? never : end);
		event = std::min(cue, next_round_matters ? end : never);
	}

	const Timeline& timeline;
	std::function<void()> on_end;
	double begun = 0;  // game time at which this or an earlier round began; time off the screen moves it on
	double played = 0; // seconds, while off the screen
	bool on_screen = false;
	double shown = -1;
	std::size_t next_cue = 0;

private:
	Timelines& owner_;
	const std::shared_ptr<const Book> book_;
};

Timelines::Timelines(Node& root) : root_(root), book_(std::make_shared<const Book>()) {}

Timelines::~Timelines()
{
	stop();
}

void Timelines::treeChanged()
{
	++tree_state;
}

void Timelines::onKey(std::function<void(Node&, const std::string&)> function)
{
	key_function = std::move(function);
}

void Timelines::rest()
{
	stop();
	findNodes();
	giveBack(std::exchange(moved_, {}));
	written_ = nullptr;
}

void Timelines::setBook(std::shared_ptr<const Book> book)
{
	rest();
	book_ = std::move(book);
	nodes_found_ = 0;
}

namespace
{
// Nodes of the same build stand at the same places under the same tags.
void takeLook(Node& node, const Node& model)
{
	for (const NodePtr& child : model.children())
	{
		Node* mine = child->tag == no_tag ? nullptr : node.child(child->tag);
		if (!mine)
			continue;
		mine->position = child->position;
		mine->scale = child->scale;
		mine->rotation = child->rotation;
		mine->anchor = child->anchor;
		mine->color = child->color;
		mine->opacity = child->opacity;
		mine->visible = child->visible;
		if (const auto* sprite = dynamic_cast<const Sprite*>(child.get()))
			setArt(*mine, sprite->frame());
		mine->size = child->size;
		takeLook(*mine, *child);
	}
}
}

void Timelines::takeFrom(const Timelines& model)
{
	if (book_ == model.book_)
		return;
	setBook(model.book_);
	if (!model.root_.isRunning())
		model.root_.timelines()
			.rest(); // a pattern that is never shown may still stand in some timeline's pose
	takeLook(root_, model.root_);
}

float Timelines::length(std::string_view name) const
{
	const auto found = book_->timelines.find(name);
	return found == book_->timelines.end() ? 0 : found->second.length;
}

const std::string& Timelines::playing() const
{
	static const std::string none;
	return playing_ ? playing_->timeline.name : none;
}

void Timelines::play(std::string_view name, std::function<void()> on_end)
{
	const auto found = book_->timelines.find(name);
	if (found == book_->timelines.end())
		return;
	const std::shared_ptr<Playing> before =
		std::exchange(playing_, std::make_shared<Playing>(*this, book_, found->second, std::move(on_end)));
	if (before)
		before->over = true;
	if (root_.isRunning())
		resume();
}

void Timelines::stop()
{
	if (const std::shared_ptr<Playing> stopped = std::exchange(playing_, nullptr))
		stopped->over = true;
}

void Timelines::resume()
{
	if (!playing_)
		return;
	playing_->begun = momentNow() - playing_->played;
	playing_->on_screen = true;
	playing_->plan();
	if (playing_->due != never)
		startAnimation(playing_);
}

void Timelines::pause()
{
	if (!playing_)
		return;
	playing_->played = elapsed();
	playing_->on_screen = false;
	playing_->over = true;
}

void Timelines::leaveScene()
{
	if (!playing_)
		return;
	playing_->on_end = nullptr;
	if (playing_->timeline.loop)
		return;
	write(playing_->timeline.length);
	stop();
}

double Timelines::elapsed() const
{
	return playing_->on_screen ? gameTime() - playing_->begun : playing_->played;
}

void Timelines::goOn(Playing& playing)
{
	const NodePtr alive = root_.weak_from_this().lock();
	const double now = gameTime() + time_rounding;
	const Timeline& timeline = playing.timeline;
	for (;;)
	{
		while (playing.next_cue < timeline.cues.size())
		{
			const Cue& cue = timeline.cues[playing.next_cue];
			const double time = playing.begun + cue.time;
			if (time > now)
				break;
			++playing.next_cue;
			const Moment exact(time);
			tell(cue);
			if (playing.over)
				return;
		}
		if (playing.begun + timeline.length > now)
			break;
		if (!timeline.loop || timeline.length <= 0)
			return end();
		playing.begun += timeline.length;
		playing.next_cue = 0;
		if (const auto on_end = std::exchange(playing.on_end, nullptr))
		{
			const Moment exact(playing.begun);
			on_end();
			if (playing.over)
				return;
		}
	}
	playing.plan();
	playing.over = playing.due == never; // a loop of pictures: nothing to do until somebody looks
}

void Timelines::tell(const Cue& cue)
{
	switch (cue.kind)
	{
	case Cue::Kind::sound:
		playEffect(cue.name);
		break;
	case Cue::Kind::key:
		if (const auto function = key_function)
			function(root_, cue.name);
		break;
	case Cue::Kind::play:
		if (Node* member = cue.member.empty() ? &root_ : root_.member(cue.member))
			member->play(cue.name);
		break;
	}
}

void Timelines::end()
{
	write(playing_->timeline.length);
	const std::shared_ptr<Playing> ended = std::exchange(playing_, nullptr);
	ended->over = true;
	const Moment exact(ended->begun + ended->timeline.length);
	if (ended->on_end)
		ended->on_end();
}

void Timelines::show()
{
	if (!playing_)
		return;
	const double seconds = elapsed();
	if (seconds == playing_->shown)
		return;
	playing_->shown = seconds;
	const float length = playing_->timeline.length;
	write(playing_->timeline.loop && length > 0 ? std::fmod(seconds, length)
												: std::min<double>(seconds, length));
}

void Timelines::write(double seconds)
{
	const Timeline& timeline = playing_->timeline;
	findNodes();
	if (written_ != &timeline)
		turnTo(timeline);
	for (std::size_t i = 0; i < timeline.tracks.size(); ++i)
	{
		const Track& track = timeline.tracks[i];
		Moved& moved = moved_[i];
		Node* node = nodes_[track.target];
		if (!node)
			continue;
		Look now = read(*node, track.change);
		if (!std::exchange(moved.written, true) || now != moved.last)
			moved.rest = std::move(now);
		if (track.change == Change::art || track.change == Change::visible)
		{
			give(*node, track.change, keyAt(track, static_cast<float>(seconds)).look);
		}
		else
		{
			Look look = lookAt(track, static_cast<float>(seconds));
			if (track.change == Change::way)
				look = {look.x + moved.rest.x, look.y + moved.rest.y, 0, {}};
			give(*node, track.change, look);
		}
		moved.last = read(*node, track.change);
	}
}

// Another timeline begins to write: it takes over what it knows and gives back the rest.
void Timelines::turnTo(const Timeline& timeline)
{
	std::vector<Moved> before = std::exchange(moved_, {});
	moved_.reserve(timeline.tracks.size());
	for (const Track& track : timeline.tracks)
	{
		const auto known = std::find_if(before.begin(), before.end(), [&](const Moved& moved)
			{ return moved.target == track.target && sameField(moved.change, track.change); });
		if (known == before.end())
		{
			moved_.push_back({.target = track.target, .change = track.change, .rest = {}, .last = {}});
			continue;
		}
		moved_.push_back(std::move(*known));
		moved_.back().change = track.change;
		before.erase(known);
	}
	giveBack(before);
	written_ = &timeline;
}

void Timelines::giveBack(const std::vector<Moved>& moved)
{
	for (const Moved& value : moved)
		if (Node* node = nodes_[value.target];
			node && value.written && read(*node, value.change) == value.last)
			give(*node, value.change, value.rest);
}

void Timelines::findNodes()
{
	if (std::exchange(nodes_found_, tree_state) == tree_state)
		return;
	nodes_.assign(book_->targets.size(), nullptr);
	for (std::size_t i = 0; i < nodes_.size(); ++i)
	{
		const std::string& target = book_->targets[i];
		if (!isPathOfTags(target))
		{
			nodes_[i] = root_.findMember(target);
			continue;
		}
		const char* next = target.data();
		const char* const end = next + target.size();
		Node* node = &root_;
		while (node && next < end)
		{
			int tag = no_tag;
			next = std::from_chars(next, end, tag).ptr + 1;
			const auto child = std::find_if(node->children_.begin(), node->children_.end(),
				[tag](const NodePtr& candidate) { return candidate->tag == tag; });
			node = child == node->children_.end() ? nullptr : child->get();
		}
		nodes_[i] = node;
	}
}
