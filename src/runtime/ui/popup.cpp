#include "runtime/ui/popup.h"

#include "core/log.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "runtime/text/formats.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/screen_fit.h"

namespace
{
constexpr int popup_depth = above_popups - 1; // the same for all: among equals the later one lies on top
constexpr int overlay_depth = 90;             // on the scene itself, over its root

constexpr float veil_seconds = 0.2f;
constexpr float opening_seconds = 0.35f;
constexpr float closing_seconds = 0.15f;
constexpr float small = 0.6f;
// Where one panel takes another's place, their two veils are as dark as one.
constexpr float closing_rate = 1.3f;

// Takes another node along when it leaves the screen for good. A scene that is only covered comes back.
class Tied : public Node
{
public:
	Handle<Node> other;

protected:
	void exited() override
	{
		if (other && pushedScenes() == 0)
			other->remove();
	}
};

Node* rootAbove(Node* node)
{
	while (node && node->parent() && node->parent()->parent())
		node = node->parent();
	return node;
}

void tie(const std::shared_ptr<Tied>& layer, Node* parent)
{
	layer->other = layer;
	if (!parent || parent == layer->parent())
		return;
	const auto tether = std::make_shared<Tied>();
	tether->other = layer;
	layer->other = tether;
	parent->addChild(tether);
}

bool playsItsOwn(const Node& content, std::string_view timeline, std::string_view usual)
{
	return timeline != usual || content.timelineLength(timeline) > 0;
}

void springOpen(const Node& content)
{
	if (Node* veil = content.member("veil"))
		veil->run(easeOut(fadeTo(veil_seconds, std::exchange(veil->opacity, 0))));
	if (Node* panel = content.member("panel"))
	{
		const Point full = std::exchange(panel->scale, panel->scale * small);
		panel->opacity = 0;
		panel->run(together(overshoot(scaleTo(opening_seconds, full)), fadeTo(opening_seconds / 3, 1)));
	}
}

void shrinkAway(Node& content, std::function<void()> gone)
{
	content.stopTimeline();
	if (Node* panel = content.member("panel"))
		panel->run(easeIn(scaleBy(closing_seconds, small)));
	content.run(sequence(easeIn(fadeTo(closing_seconds, 0), closing_rate), call(std::move(gone))));
}

// "Please wait" comes and goes with every question to the server, and the player presses on.
bool isWait(const PopupOptions& options)
{
	return options.height == PopupOptions::Height::overlays && !options.backKey;
}

template <class Kind>
Kind* memberAs(const Node& root, std::string_view name)
{
	Node* member = memberOf(root, name);
	auto* found = dynamic_cast<Kind*>(member);
	if (member && !found)
		logMissing("member of another kind:", name, "of", root.name);
	return found;
}
}

Node* rootLayer()
{
	const NodePtr scene = runningScene();
	return scene && !scene->children().empty() ? scene->children().front().get() : nullptr;
}

void Popup::open(std::string_view layout, PopupOptions options)
{
	const std::string_view opening = options.opening;
	const Point at = options.at;
	open(getLayoutNode(layout, at), std::move(options));
	if (!isOpen() || opening.empty())
		return;
	if (playsItsOwn(*content_, opening, "open"))
		content_->play(opening);
	else
		springOpen(*content_);
}

void Popup::open(NodePtr content, PopupOptions options)
{
	remove();
	Node* root = options.parent ? rootAbove(options.parent) : rootLayer();
	if (!root)
		return;
	const auto layer = std::make_shared<Tied>();
	layer_ = layer;
	content_ = content;
	layer->addChild(content, 0, modal_layer_tag);
	if (options.blocker)
	{
		options.touch.priority = popup_priority;
		layer->setTouch(std::move(options.touch));
	}
	if (options.backKey)
		KeyCodeBack.push(
			*layer,
			options.onClose ? std::move(options.onClose) : [popup = *this]() mutable { popup.close(); });

	if (options.height == PopupOptions::Height::overlays && root->parent())
	{
		fitToTallScreen(*layer);
		root->parent()->addChild(layer, overlay_depth);
		holdScreensWhile(*layer);
	}
	else
	{
		root->addChild(layer, popup_depth, modal_layer_tag);
	}
	tie(layer, options.parent);
	popupOpens(*layer);
	if (options.blocker && !isWait(options))
	{
		otherButtonsLieHere();
		layer->on_exit = otherButtonsLieHere;
	}
}

void Popup::close(std::function<void()> then, std::string_view closing)
{
	if (!isOpen())
		return;
	Node& layer = *layer_;
	Node& content = *content_;
	content.endLifetime(); // whatever is answered or due from now on finds no popup
	KeyCodeBack.remove(layer);
	content.touchable = false;
	const auto gone = [&layer, then = std::move(then)]
	{
		const auto go_on = then; // this function goes with the layer
		layer.remove();
		if (go_on)
			go_on();
	};
	if (playsItsOwn(content, closing, "close"))
		content.play(closing, gone);
	else
		shrinkAway(content, gone);
}

bool Popup::isOpen() const
{
	return layer_ && content_;
}

void Popup::remove()
{
	content_ = nullptr;
	if (const Handle<Node> layer = std::exchange(layer_, nullptr))
	{
		popupVanishes(*layer);
		layer->remove();
	}
}

Node* Popup::member(std::string_view name) const
{
	return isOpen() ? memberOf(*content_, name) : nullptr;
}

void Popup::setText(std::string_view name, std::string words) const
{
	if (isOpen())
		::setText(*content_, name, std::move(words));
}

void Popup::setNumber(std::string_view name, long long number) const
{
	if (isOpen())
		::setNumber(*content_, name, number);
}

void Popup::setPicture(std::string_view name, std::string_view frame) const
{
	if (isOpen())
		::setPicture(*content_, name, frame);
}

void Popup::setPercent(std::string_view name, float percent) const
{
	if (auto* bar = isOpen() ? memberAs<ProgressBar>(*content_, name) : nullptr)
		bar->setPercent(percent);
}

void Popup::show(std::string_view name, bool shown) const
{
	if (isOpen())
		::show(*content_, name, shown);
}

void Popup::enable(std::string_view name, bool enabled) const
{
	Node* part = member(name);
	if (auto* button = dynamic_cast<Button*>(part))
		button->setEnabled(enabled);
	else if (part)
		part->touchable = enabled;
}

Node* memberOf(const Node& root, std::string_view name)
{
	const std::size_t slash = name.find('/');
	Node* member = root.member(name.substr(0, slash));
	if (!member)
		logMissing("member", name, "of", root.name);
	return member && slash != std::string_view::npos ? memberOf(*member, name.substr(slash + 1)) : member;
}

void setText(const Node& root, std::string_view name, std::string words)
{
	if (auto* label = memberAs<Label>(root, name))
		label->setText(std::move(words));
}

void setNumber(const Node& root, std::string_view name, long long number)
{
	if (auto* label = memberAs<Label>(root, name))
		label->setText(getCommaNumberString(number));
}

void setPicture(const Node& root, std::string_view name, std::string_view frame)
{
	if (auto* picture = memberAs<Sprite>(root, name))
		picture->setFrame(frame);
}

void show(const Node& root, std::string_view name, bool shown)
{
	if (Node* part = memberOf(root, name))
		part->visible = shown;
}
