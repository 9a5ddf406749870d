#include "engine/widgets.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "engine/actions.h"

#include <algorithm>

namespace
{
constexpr Point middle{0.5f, 0.5f};
}

// --- Sprite ---

Sprite::Sprite(std::string_view frame)
{
	anchor = middle;
	if (!frame.empty())
		setFrame(frame);
}

void Sprite::setFrame(std::string_view frame)
{
	frame_ = frame;
	part_.reset();
	const bool stretched = corner > 0 && size.width > 0; // a panel keeps the size that it was given
	if (!stretched)
		size = frame.empty() ? Size{} : frameSize(frame);
}

void Sprite::setPart(std::optional<Rect> part)
{
	part_ = part;
	size = part ? Size{part->width, part->height} : frameSize(frame_);
}

void Sprite::draw(Canvas& canvas) const
{
	if (frame_.empty())
		return;
	const Rect box{0, 0, size.width, size.height};
	const Ink ink{color, 1, light};
	if (flip_x)
		canvas.push({-1, 0, 0, 1, size.width, 0}, 1);
	if (corner > 0)
		canvas.panel(frame_, box, corner, ink);
	else if (const Size whole = part_ ? frameSize(frame_) : Size{}; whole.width > 0 && whole.height > 0)
		canvas.picture(frame_, box, ink,
			Rect{part_->x / whole.width, part_->y / whole.height, part_->width / whole.width,
				part_->height / whole.height});
	else
		canvas.picture(frame_, box, ink);
	if (flip_x)
		canvas.pop();
}

// --- Label ---

Label::Label(std::string text, TextStyle style) : text_(std::move(text)), style_(style)
{
	anchor = middle;
	measure();
}

void Label::setText(std::string text)
{
	if (text == text_)
		return;
	text_ = std::move(text);
	measure();
}

void Label::setNumber(long long number)
{
	setText(std::to_string(number));
}

void Label::setStyle(const TextStyle& style)
{
	style_ = style;
	measure();
}

void Label::setMaxWidth(float width)
{
	max_width_ = width;
	measure();
}

void Label::measure()
{
	size = textSize(text_, style_);
	shrink_ = max_width_ > 0 && size.width > max_width_ ? max_width_ / size.width : 1;
	size = {size.width * shrink_, size.height * shrink_};
}

void Label::draw(Canvas& canvas) const
{
	TextStyle style = style_;
	style.size *= shrink_;
	style.outline *= shrink_;
	style.wrap_width *= shrink_;
	style.line_gap *= shrink_;
	canvas.text(text_, style, align, {}, {color});
}

// --- ColorLayer ---

ColorLayer::ColorLayer(Color fill, float opacity_of_fill, Size area) : fill_opacity(opacity_of_fill)
{
	color = fill;
	size = area;
}

void ColorLayer::draw(Canvas& canvas) const
{
	canvas.fill({0, 0, size.width, size.height}, {color, fill_opacity});
}

// --- ProgressBar ---

ProgressBar::ProgressBar(std::string_view frame) : frame_(frame)
{
	anchor = middle;
	size = frameSize(frame);
}

void ProgressBar::setPercent(float percent)
{
	percent_ = std::clamp(percent, 0.0f, 100.0f);
}

void ProgressBar::runTo(float seconds, float percent)
{
	constexpr int filling = -2016; // tag of the action
	const float from = percent_, to = std::clamp(percent, 0.0f, 100.0f);
	stopActions(filling);
	run(easeOut(during(seconds, [this, from, to](float part) { percent_ = from + (to - from) * part; })),
		filling);
}

void ProgressBar::draw(Canvas& canvas) const
{
	const float part = percent_ / 100;
	canvas.picture(frame_, {0, 0, size.width * part, size.height}, {color}, Rect{0, 0, part, 1});
}

// --- ClipWindow ---

ClipWindow::ClipWindow(Size window)
{
	size = window;
}

void ClipWindow::drawTree(Canvas& canvas) const
{
	if (!visible)
		return;
	canvas.push(toParent(), 1);
	canvas.clip({0, 0, size.width, size.height});
	canvas.pop();
	Node::drawTree(canvas);
	canvas.unclip();
}

// --- TileMap ---

// A map file: {"tile": [74, 74], "art": {"a": "Board_tile1", "b": "Board_tile2"}, "rows": ["abab", "baba"]},
// top row first. A letter without art leaves its place empty.
TileMap::TileMap(std::string_view map)
{
	const std::string file(map.substr(0, map.rfind('.')));
	const auto text =
		file.find("..") == std::string::npos ? readFile(assetFile("maps/" + file + ".json")) : std::nullopt;
	const Value read = parseJson(text.value_or("")).value_or(Value());
	if (!read.isRecord())
		logerror("there is no board ground", map);
	const auto side = [&](std::size_t i) { return static_cast<float>(read["tile"][i].number()); };
	const Size tile{side(0), side(1)};
	const Value::List& rows = read["rows"].list();
	for (std::size_t row = 0; row < rows.size(); ++row)
	{
		const std::string letters = rows[row].text();
		for (std::size_t column = 0; column < letters.size(); ++column)
		{
			const float x = static_cast<float>(column) * tile.width;
			const float y = static_cast<float>(rows.size() - 1 - row) * tile.height;
			size = {std::max(size.width, x + tile.width), static_cast<float>(rows.size()) * tile.height};
			if (const Value& art = read["art"][letters.substr(column, 1)]; art.isText())
				tiles_.push_back({art.text(), {x, y, tile.width, tile.height}});
		}
	}
}

void TileMap::draw(Canvas& canvas) const
{
	for (const Tile& tile : tiles_)
		canvas.tile(tile.frame, tile.where, {color});
}
