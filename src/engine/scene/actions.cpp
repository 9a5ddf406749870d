#include "engine/scene/actions.h"

#include "engine/scene/animations.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace
{
double local_speed = 1; // seconds of the action that goes on now, for each second of the game

// Changes something evenly from its start to its end; `show` says what.
class Tween : public Action
{
public:
	explicit Tween(float seconds) : seconds_(std::max(seconds, 0.0f)) {}

	void begin(Node& node) override
	{
		elapsed_ = 0;
		start(node);
	}
	std::optional<double> advance(Node& node, double seconds) override
	{
		elapsed_ += seconds;
		if (elapsed_ < seconds_ - time_rounding)
		{
			show(node, static_cast<float>(elapsed_ / seconds_));
			return {};
		}
		show(node, 1);
		return elapsed_ - seconds_;
	}
	double secondsToEvent() const override { return never; }
	double secondsLeft() const override { return std::max(seconds_ - elapsed_, 0.0); }
	void rewind() override { elapsed_ = 0; }
	void showAt(Node& node, double at) override
	{
		const bool at_end = seconds_ <= 0 || std::abs(at - seconds_) < time_rounding;
		show(node, at_end ? 1 : static_cast<float>(at / seconds_));
	}

protected:
	virtual void start(Node&) {}
	virtual void show(Node&, float) {}

private:
	const double seconds_;
	double elapsed_ = 0;
};

// A way from where the node stands. Somebody else may move the node meanwhile: a way "to" still arrives at
// its place, a way "by" is added to what the other does.
class Travel : public Tween
{
public:
	using Tween::Tween;

protected:
	void start(Node& node) override
	{
		from_ = shown_ = node.position;
		drift_ = {};
		part_ = 0;
		aim();
	}
	void show(Node& node, float part) override
	{
		drift_ += node.position - shown_;
		if (arrives_ && drift_ != Point{})
			drift_ = part_ < nearly_there ? drift_ * ((1 - part) / (1 - part_)) : Point{};
		node.position = shown_ = along(part) + drift_;
		part_ = part;
	}
	virtual void aim() = 0;
	virtual Point along(float part) const = 0;

	Point from_;
	bool arrives_ = true;

private:
	static constexpr float nearly_there = 0.95f;
	Point shown_, drift_;
	float part_ = 0;
};

class Straight : public Travel
{
public:
	Straight(float seconds, Point target, bool relative) : Travel(seconds), target_(target)
	{
		arrives_ = !relative;
	}

private:
	void aim() override { to_ = arrives_ ? target_ : from_ + target_; }
	Point along(float part) const override { return part == 1 ? to_ : between(from_, to_, part); }

	const Point target_;
	Point to_;
};

class Curve : public Travel
{
public:
	Curve(float seconds, Point control1, Point control2, Point target, bool relative)
		: Travel(seconds), control1_(control1), control2_(control2), target_(target)
	{
		arrives_ = !relative;
	}

private:
	void aim() override { origin_ = arrives_ ? Point{} : from_; }
	Point along(float t) const override
	{
		const float back = 1 - t;
		return from_ * (back * back * back) + (origin_ + control1_) * (3 * back * back * t) +
			(origin_ + control2_) * (3 * back * t * t) + (origin_ + target_) * (t * t * t);
	}

	const Point control1_, control2_, target_;
	Point origin_;
};

// A curve with one control point, from wherever the node is when it starts.
class BentCurve : public Travel
{
public:
	BentCurve(float seconds, Point control, Point target)
		: Travel(seconds), control_(control), target_(target)
	{
	}

private:
	void aim() override {}
	Point along(float t) const override
	{
		const float back = 1 - t;
		return from_ * (back * back) + control_ * (2 * back * t) + target_ * (t * t);
	}

	const Point control_, target_;
};

float mix(float from, float to, float part)
{
	return part == 1 ? to : from + (to - from) * part;
}

Point mix(Point from, Point to, float part)
{
	return part == 1 ? to : between(from, to, part);
}

// One value of the node goes to a target, which may depend on where the value starts.
template <class T>
class Change : public Tween
{
public:
	using Pick = T& (*)(Node&);
	using Aim = T (*)(T from, T target);

	Change(
		float seconds, Pick pick, T target, Aim aim = [](T, T absolute) { return absolute; })
		: Tween(seconds), pick_(pick), aim_(aim), target_(target)
	{
	}

private:
	void start(Node& node) override
	{
		from_ = pick_(node);
		to_ = aim_(from_, target_);
	}
	void show(Node& node, float part) override { pick_(node) = mix(from_, to_, part); }

	const Pick pick_;
	const Aim aim_;
	const T target_;
	T from_{}, to_{};
};

Point& scaleOf(Node& node)
{
	return node.scale;
}

class Shown : public Tween
{
public:
	Shown(float seconds, std::function<void(float)> function) : Tween(seconds), function_(std::move(function))
	{
	}

private:
	void show(Node&, float part) override { function_(part); }
	const std::function<void(float)> function_;
};

// Takes no time. What it does is an event unless it only changes a picture.
class Instant : public Action
{
public:
	Instant(std::function<void(Node&)> function, bool is_event)
		: function_(std::move(function)), is_event_(is_event)
	{
	}

	void begin(Node&) override {}
	std::optional<double> advance(Node& node, double seconds) override
	{
		const Moment exact(gameTime() - seconds / local_speed);
		const double speed_outside = std::exchange(local_speed, 1);
		function_(node);
		local_speed = speed_outside;
		return seconds;
	}
	double secondsToEvent() const override { return is_event_ ? 0 : never; }
	void showAt(Node& node, double) override { function_(node); }

private:
	const std::function<void(Node&)> function_;
	const bool is_event_;
};

class Sequence : public Action
{
public:
	explicit Sequence(std::vector<ActionPtr> steps) : steps_(std::move(steps)) {}

	void begin(Node&) override { rewind(); }
	std::optional<double> advance(Node& node, double seconds) override
	{
		while (next_ < steps_.size())
		{
			Action& step = *steps_[next_];
			if (!std::exchange(begun_, true))
				step.begin(node);
			const std::optional<double> left = step.advance(node, seconds);
			if (!left)
				return {};
			seconds = *left;
			++next_;
			begun_ = false;
			if (wasStopped())
				return {};
		}
		return seconds;
	}
	double secondsToEvent() const override
	{
		double seconds = 0;
		for (std::size_t i = next_; i < steps_.size(); ++i)
		{
			if (const double event = steps_[i]->secondsToEvent(); event != never)
				return seconds + event;
			seconds += steps_[i]->secondsLeft();
		}
		return never;
	}
	double secondsLeft() const override
	{
		double seconds = 0;
		for (std::size_t i = next_; i < steps_.size(); ++i)
			seconds += steps_[i]->secondsLeft();
		return seconds;
	}
	void rewind() override
	{
		next_ = 0;
		begun_ = false;
		shown_ = 0;
		for (const ActionPtr& step : steps_)
			step->rewind();
	}
	void showAt(Node& node, double at) override
	{
		if (at < shown_ || next_ == steps_.size())
			return; // steps that were taken are not taken back
		advance(node, at - std::exchange(shown_, at));
	}

private:
	const std::vector<ActionPtr> steps_;
	std::size_t next_ = 0;
	bool begun_ = false;
	double shown_ = 0;
};

class Together : public Action
{
public:
	explicit Together(std::vector<ActionPtr> actions) : actions_(std::move(actions)), ended_(actions_.size())
	{
	}

	void begin(Node& node) override
	{
		rewind();
		for (const ActionPtr& action : actions_)
			action->begin(node);
	}
	std::optional<double> advance(Node& node, double seconds) override
	{
		double left = seconds; // since the end of the longest
		for (std::size_t i = 0; i < actions_.size(); ++i)
		{
			if (ended_[i])
				continue;
			if (const std::optional<double> its_left = actions_[i]->advance(node, seconds))
			{
				ended_[i] = true;
				left = std::min(left, *its_left);
			}
			if (wasStopped())
				return {};
		}
		if (std::find(ended_.begin(), ended_.end(), false) != ended_.end())
			return {};
		return left;
	}
	double secondsToEvent() const override
	{
		double first = never;
		for (std::size_t i = 0; i < actions_.size(); ++i)
			if (!ended_[i])
				first = std::min(first, actions_[i]->secondsToEvent());
		return first;
	}
	double secondsLeft() const override
	{
		double longest = 0;
		for (std::size_t i = 0; i < actions_.size(); ++i)
			if (!ended_[i])
				longest = std::max(longest, actions_[i]->secondsLeft());
		return longest;
	}
	void rewind() override
	{
		ended_.assign(actions_.size(), false);
		for (const ActionPtr& action : actions_)
			action->rewind();
	}
	void showAt(Node& node, double at) override
	{
		for (const ActionPtr& action : actions_)
			action->showAt(node, at);
	}

private:
	const std::vector<ActionPtr> actions_;
	std::vector<bool> ended_;
};

constexpr int for_ever = -1;

class Repeat : public Action
{
public:
	Repeat(int times, ActionPtr action)
		: times_(times), action_(std::move(action)), round_seconds_(action_->secondsLeft())
	{
	}

	void begin(Node&) override { rewind(); }
	std::optional<double> advance(Node& node, double seconds) override
	{
		while (rounds_ != times_)
		{
			if (!std::exchange(begun_, true))
				action_->begin(node);
			const std::optional<double> left = action_->advance(node, seconds);
			if (!left)
				return {};
			seconds = *left;
			begun_ = false;
			action_->rewind();
			if (times_ != for_ever)
				++rounds_;
			else if (round_seconds_ <= 0)
				return {}; // a round that takes no time comes once a frame
			if (wasStopped())
				return {};
		}
		return seconds;
	}
	double secondsToEvent() const override
	{
		if (rounds_ == times_)
			return never;
		const double event = action_->secondsToEvent();
		if (event != never || first_event_ == never)
			return event;
		return action_->secondsLeft() + first_event_;
	}
	double secondsLeft() const override
	{
		if (times_ == for_ever)
			return never;
		return rounds_ == times_ ? 0 : action_->secondsLeft() + (times_ - rounds_ - 1) * round_seconds_;
	}
	void rewind() override
	{
		rounds_ = 0;
		begun_ = false;
		action_->rewind();
	}

private:
	const int times_;
	const ActionPtr action_;
	const double round_seconds_;
	const double first_event_ = action_->secondsToEvent(); // of a round
	int rounds_ = 0;
	bool begun_ = false;
};

class Speed : public Action
{
public:
	Speed(float factor, ActionPtr action) : factor_(std::max(factor, 1e-3f)), action_(std::move(action)) {}

	void begin(Node& node) override { action_->begin(node); }
	std::optional<double> advance(Node& node, double seconds) override
	{
		const double outside = std::exchange(local_speed, local_speed * factor_);
		std::optional<double> left = action_->advance(node, seconds * factor_);
		local_speed = outside;
		if (left)
			*left /= factor_;
		return left;
	}
	double secondsToEvent() const override { return action_->secondsToEvent() / factor_; }
	double secondsLeft() const override { return action_->secondsLeft() / factor_; }
	void rewind() override { action_->rewind(); }
	void showAt(Node& node, double at) override { action_->showAt(node, at * factor_); }

private:
	const double factor_;
	const ActionPtr action_;
};

// Bends the time of another action.
class Eased : public Tween
{
public:
	using Curve = float (*)(float part, float rate);

	Eased(ActionPtr action, Curve curve, float rate = 0)
		: Tween(static_cast<float>(action->secondsLeft())), action_(std::move(action)), curve_(curve),
		  rate_(rate), seconds_(action_->secondsLeft())
	{
	}

	double secondsToEvent() const override
	{
		return action_->secondsToEvent() == never ? never : 0; // the bent time is not known beforehand
	}
	void rewind() override
	{
		Tween::rewind();
		action_->rewind();
	}

private:
	void start(Node& node) override { action_->begin(node); }
	void show(Node& node, float part) override
	{
		action_->showAt(node, part == 1 ? seconds_ : curve_(part, rate_) * seconds_);
	}

	const ActionPtr action_;
	const Curve curve_;
	const float rate_;
	const double seconds_;
};

}

ActionPtr moveTo(float seconds, Point place)
{
	return std::make_unique<Straight>(seconds, place, false);
}

ActionPtr moveBy(float seconds, Point way)
{
	return std::make_unique<Straight>(seconds, way, true);
}

ActionPtr scaleTo(float seconds, float scale)
{
	return scaleTo(seconds, Point{scale, scale});
}

ActionPtr scaleTo(float seconds, Point scale)
{
	return std::make_unique<Change<Point>>(seconds, scaleOf, scale);
}

ActionPtr scaleXTo(float seconds, float scale)
{
	return std::make_unique<Change<float>>(seconds, [](Node& node) -> float& { return node.scale.x; }, scale);
}

ActionPtr scaleYTo(float seconds, float scale)
{
	return std::make_unique<Change<float>>(seconds, [](Node& node) -> float& { return node.scale.y; }, scale);
}

ActionPtr scaleBy(float seconds, float factor)
{
	return std::make_unique<Change<Point>>(seconds, scaleOf, Point{factor, factor},
		[](Point from, Point by) { return Point{from.x * by.x, from.y * by.y}; });
}

namespace
{
float& rotationOf(Node& node)
{
	return node.rotation;
}
}

ActionPtr rotateTo(float seconds, float degrees)
{
	return std::make_unique<Change<float>>(seconds, rotationOf, degrees);
}

ActionPtr rotateBy(float seconds, float degrees)
{
	return std::make_unique<Change<float>>(
		seconds, rotationOf, degrees, [](float from, float by) { return from + by; });
}

ActionPtr curveTo(float seconds, Point control, Point place)
{
	return std::make_unique<BentCurve>(seconds, control, place);
}

ActionPtr curveTo(float seconds, Point control1, Point control2, Point place)
{
	return std::make_unique<Curve>(seconds, control1, control2, place, false);
}

ActionPtr curveBy(float seconds, Point control1, Point control2, Point way)
{
	return std::make_unique<Curve>(seconds, control1, control2, way, true);
}

ActionPtr fadeTo(float seconds, float opacity)
{
	return std::make_unique<Change<float>>(
		seconds, [](Node& node) -> float& { return node.opacity; }, opacity);
}

ActionPtr squashTo(float seconds, Point squash)
{
	return std::make_unique<Change<Point>>(seconds, [](Node& node) -> Point& { return node.squash; }, squash);
}

ActionPtr during(float seconds, std::function<void(float part)> show)
{
	return std::make_unique<Shown>(seconds, std::move(show));
}

ActionPtr wait(float seconds)
{
	return std::make_unique<Tween>(seconds);
}

ActionPtr call(std::function<void()> function)
{
	return std::make_unique<Instant>([function = std::move(function)](Node&) { function(); }, true);
}

ActionPtr show()
{
	return std::make_unique<Instant>([](Node& node) { node.visible = true; }, false);
}

ActionPtr hide()
{
	return std::make_unique<Instant>([](Node& node) { node.visible = false; }, false);
}

ActionPtr removeNode()
{
	return std::make_unique<Instant>([](Node& node) { node.remove(); }, true);
}

ActionPtr repeat(int times, ActionPtr action)
{
	return std::make_unique<Repeat>(std::max(times, 0), std::move(action));
}

ActionPtr repeatForever(ActionPtr action)
{
	return std::make_unique<Repeat>(for_ever, std::move(action));
}

ActionPtr speed(float factor, ActionPtr action)
{
	return std::make_unique<Speed>(factor, std::move(action));
}

ActionPtr easeIn(ActionPtr action, float rate)
{
	return std::make_unique<Eased>(
		std::move(action), [](float t, float power) { return std::pow(t, power); }, rate);
}

ActionPtr easeOut(ActionPtr action, float rate)
{
	return std::make_unique<Eased>(
		std::move(action), [](float t, float power) { return 1 - std::pow(1 - t, power); }, rate);
}

ActionPtr easeInOut(ActionPtr action, float rate)
{
	return std::make_unique<Eased>(
		std::move(action), [](float t, float power)
		{ return t < 0.5f ? std::pow(2 * t, power) / 2 : 1 - std::pow(2 - 2 * t, power) / 2; }, rate);
}

float overshootAt(float part)
{
	constexpr float far = 1.70158f; // a tenth too far
	const float back = part - 1;
	return back * back * ((far + 1) * back + far) + 1;
}

ActionPtr overshoot(ActionPtr action)
{
	return std::make_unique<Eased>(std::move(action), [](float t, float) { return overshootAt(t); });
}

ActionPtr elastic(ActionPtr action)
{
	return std::make_unique<Eased>(std::move(action),
		[](float t, float)
		{
			constexpr float period = 0.3f;
			const float turn = 2 * std::numbers::pi_v<float> / period;
			return std::pow(2.0f, -10 * t) * std::sin((t - period / 4) * turn) + 1;
		});
}

ActionPtr sequenceOf(std::vector<ActionPtr> actions)
{
	return std::make_unique<Sequence>(std::move(actions));
}

ActionPtr togetherOf(std::vector<ActionPtr> actions)
{
	return std::make_unique<Together>(std::move(actions));
}
