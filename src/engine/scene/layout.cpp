#include "engine/scene/layout.h"

#include "core/log.h"
#include "engine/scene/layout_file.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/text/text_field.h"

namespace
{
using Kind = NodePlan::Kind;

LayoutHooks hooks;

std::string wordsOf(const NodePlan::Words& words)
{
	if (words.number == 0)
		return words.letters;
	return hooks.text ? hooks.text(words.number) : std::to_string(words.number);
}

NodePtr buildPicture(const NodePlan& plan)
{
	auto picture = std::make_shared<Sprite>(plan.art);
	picture->corner = plan.corner;
	picture->light = plan.light;
	picture->flip_x = plan.flip;
	if (plan.cut)
		picture->setPart(plan.cut);
	return picture;
}

NodePtr buildText(const NodePlan& plan)
{
	auto label = std::make_shared<Label>(wordsOf(plan.words), plan.letters);
	label->align = plan.align;
	if (plan.room.width > 0)
		label->setRoom(plan.room);
	return label;
}

NodePtr buildButton(const NodePlan& plan)
{
	auto button = std::make_shared<Button>(plan.art, plan.pressed, plan.disabled);
	if (plan.size)
		button->setBox(*plan.size, plan.corner);
	if (plan.off_at_first)
		button->setEnabled(false);
	button->handler_name = plan.handler.substr(0, plan.handler.find(','));
	return button;
}

NodePtr buildField(const NodePlan& plan)
{
	auto field = std::make_shared<TextField>(plan.size.value_or(Size{}), plan.letters);
	field->placeholder = wordsOf(plan.words);
	field->limit = plan.limit;
	field->secret = plan.secret;
	field->digits_only = plan.digits;
	return field;
}

NodePtr buildList(const NodePlan& plan)
{
	auto list = std::make_shared<ListView>(plan.size.value_or(Size{}),
		plan.sideways ? ListView::Way::horizontal : ListView::Way::vertical, ListView::Source{});
	list->row_layout = plan.row;
	list->row_length = plan.row_length;
	return list;
}

NodePtr buildBar(const NodePlan& plan)
{
	auto bar = std::make_shared<ProgressBar>(plan.art);
	bar->setPercent(plan.percent);
	return bar;
}

NodePtr buildWhole(const LayoutPlan& plan);

// The node alone, without its place and its children.
NodePtr buildKind(const NodePlan& plan)
{
	switch (plan.kind)
	{
	case Kind::picture:
		return buildPicture(plan);
	case Kind::text:
		return buildText(plan);
	case Kind::button:
		return buildButton(plan);
	case Kind::menu:
		return std::make_shared<Menu>();
	case Kind::colour:
		return std::make_shared<ColorLayer>(plan.color, 1.0f, plan.size.value_or(Size{}));
	case Kind::clip:
		return std::make_shared<ClipWindow>(plan.size.value_or(Size{}));
	case Kind::list:
		return buildList(plan);
	case Kind::bar:
		return buildBar(plan);
	case Kind::field:
		return buildField(plan);
	case Kind::burst:
		return std::make_shared<Burst>(plan.burst);
	case Kind::map:
		return std::make_shared<TileMap>(plan.map);
	case Kind::layout:
		if (plan.layout)
			return buildWhole(*plan.layout);
		break;
	case Kind::node:
		break;
	}
	return makeNode();
}

NodePtr build(const NodePlan& plan, Node* root, Size parent_box)
{
	const NodePtr node = buildKind(plan);
	node->tag = plan.tag;
	node->name = plan.name;
	node->position = plan.placed ? plan.at : plan.at + Point{parent_box.width / 2, parent_box.height / 2};
	node->scale = plan.scale;
	node->rotation = plan.turn;
	node->anchor = plan.anchor;
	if (plan.size)
		node->size = *plan.size;
	node->color = plan.color;
	node->opacity = plan.opacity;
	node->visible = !plan.hidden;
	Node& layout = root ? *root : *node;
	if (plan.solid)
		node->setTouch({.priority = popup_priority,
			.covers = [box = node.get()](Point at) { return box->contains(at); }});
	for (const NodePlan& child : plan.children)
		node->addChild(build(child, &layout, node->size), child.z);

	if (!plan.name.empty() && hooks.member)
		hooks.member(layout, plan.name, *node);
	if (plan.kind == Kind::button && !plan.handler.empty() && hooks.method)
		hooks.method(static_cast<Button&>(*node), plan.handler);
	if (plan.kind == Kind::layout && !plan.play.empty())
		node->play(plan.play);
	return node;
}

NodePtr buildWhole(const LayoutPlan& plan)
{
	const NodePtr root = build(plan.root, nullptr, {});
	root->timelines().setBook(plan.book);
	if (hooks.callback)
		for (const std::string& key : plan.names.keys)
			hooks.callback(*root, key);
	constexpr std::string_view at_once = "Default Timeline";
	if (plan.book->timelines.contains(at_once))
		root->play(at_once);
	return root;
}
}

void setLayoutHooks(LayoutHooks new_hooks)
{
	hooks = std::move(new_hooks);
	Timelines::onKey(hooks.reached);
}

NodePtr buildLayout(std::string_view name)
{
	const std::shared_ptr<const LayoutPlan> plan = layoutPlan(name);
	if (plan)
		return buildWhole(*plan);
	logMissing("layout", name);
	return nullptr;
}

NodePtr buildLayoutScene(std::string_view name)
{
	NodePtr layout = buildLayout(name);
	if (!layout)
		return nullptr;
	const NodePtr scene = makeNode();
	scene->addChild(std::move(layout));
	return scene;
}
