#include "runtime/ui/tips.h"

#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"

namespace
{
constexpr int text_not_open_yet = 1315;
constexpr int above_all = 100;
constexpr int dark_letters = 100; // with less green than this they need a pale ground

struct Stay
{
	const char* timeline;
	float seconds;
};
constexpr Stay briefly = {"open", 1};
constexpr Stay lastingly = {"stay", 5};

Handle<Node> newest;
Handle<Node> lasting; // only one at a time: two long texts over each other could not be read

Color colorOf(TipColor color)
{
	switch (color)
	{
	case TipColor::grey:
		return {179, 182, 185};
	case TipColor::red:
		return {186, 25, 34};
	case TipColor::black:
		return {0, 0, 0};
	case TipColor::white:
		break;
	}
	return {255, 255, 255};
}

NodePtr addToast(const std::string& message, Node* parent, Point position, Color color, const Stay& stay)
{
	const NodePtr scene = runningScene();
	if (!parent)
		parent = scene.get();
	if (!parent)
		return nullptr;
	const NodePtr toast = getLayoutNode("Hint001", position);
	if (auto* label = toast->member<Label>("text"))
	{
		label->setText(message);
		label->color = color;
	}
	if (color.green < dark_letters)
		setPicture(*toast, "ground", "Panel_toast_pale");
	fitToTallScreen(*toast);
	parent->addChild(toast, above_all);
	toast->play(stay.timeline);
	removeNodeByActionTime(*toast, stay.seconds);
	newest = toast;
	return toast;
}
}

void showTip(const std::string& message, TipColor color)
{
	showTips(message, nullptr, {}, colorOf(color));
}

void showTip(int text_number)
{
	showTip(text(text_number), TipColor::grey);
}

void showNotOpenYet()
{
	showTip(text_not_open_yet);
}

void showTips(const std::string& message, Node* parent, Point position, Color color)
{
	addToast(message, parent, position, color, briefly);
}

Handle<Node> showLastingTip(int text_number)
{
	if (lasting)
		lasting->remove();
	lasting = addToast(text(text_number), nullptr, {}, colorOf(TipColor::white), lastingly);
	return lasting;
}

void closeTip()
{
	if (newest)
		newest->remove();
}

NodePtr CreateClickTip(bool keep_orientation, const std::string& words, Point position)
{
	const NodePtr bubble = getLayoutNode("Hint007", position);
	auto* label = bubble->member<Label>("words");
	if (label)
		label->setText(words);
	if (!keep_orientation)
	{
		bubble->scale.x = -0.5f;
		if (label)
			label->scale.x = -1;
	}
	return bubble;
}
