// A parsed and checked layout file, from which any number of equal node trees can be built fast.
#pragma once

#include "engine/scene/layout.h"
#include "engine/scene/timelines.h"
#include "engine/scene/widgets.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

struct LayoutPlan;

struct NodePlan
{
	enum class Kind
	{
		node,
		picture,
		text,
		button,
		menu,
		colour,
		clip,
		list,
		bar,
		field,
		burst,
		map,
		layout
	};

	// A number of the text table, or a literal text.
	struct Words
	{
		int number = 0;
		std::string letters;
	};

	Kind kind = Kind::node;
	int tag = no_tag;
	std::string name;
	Point at;
	bool placed = false; // false: `at` counts from the middle of the parent's box
	Point scale{1, 1};
	float turn = 0;
	Point anchor;
	std::optional<Size> size;
	int z = 0;
	Color color;
	float opacity = 1;
	bool hidden = false;
	bool solid = false; // keeps the touches that nothing on it takes
	std::vector<NodePlan> children;

	std::string art, pressed, disabled, handler, map, row;
	std::optional<Rect> cut;
	float row_length = 0;
	bool sideways = false;
	float corner = 0;
	bool light = false, flip = false, off_at_first = false, secret = false, digits = false;
	Words words;
	TextStyle letters;
	TextRoom room;
	int align = 0;
	float percent = 0;
	int limit = 0;
	BurstStyle burst;
	std::shared_ptr<const LayoutPlan> layout;
	std::string play;
};

struct LayoutPlan
{
	NodePlan root;
	std::shared_ptr<const Timelines::Book> book;
	LayoutNames names;
};

// None when there is no such layout. Whatever is wrong in its file is logged once and left out.
std::shared_ptr<const LayoutPlan> layoutPlan(std::string_view name);
