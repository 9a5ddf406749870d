#include "engine/scene/widgets.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "engine/draw/picture_files.h"
#include "engine/scene/actions.h"
#include "engine/text/letters.h"

#include <algorithm>

namespace
{
constexpr Point middle{0.5f, 0.5f};
constexpr float tiniest_letters = 5;      // in a box that names no smallest size
constexpr float most_bytes_a_square = 20; // of the letters' height: Thai, with two marks on each
constexpr float shrink_step = 0.95f;

TextStyle scaled(TextStyle style, float factor)
{
	style.size *= factor;
	style.outline *= factor;
	style.wrap_width *= factor;
	style.line_gap *= factor;
	return style;
}

// As dark as it is.
Color greyOf(const Color& color)
{
	const auto grey = static_cast<std::uint8_t>((color.red + color.green + color.blue) / 3);
	return {grey, grey, grey};
}

TextStyle styleForWidth(const std::string& text, const TextStyle& style, const TextRoom& room)
{
	const float width = textSize(text, style).width;
	if (width <= room.width)
		return style;
	return scaled(style, std::min(std::max(room.width / width, room.smallest / style.size), 1.0f));
}

// A name from outside may be of any length: what could never have room is not even measured.
std::string_view partWorthMeasuring(std::string_view text, const TextRoom& room)
{
	const float letter = room.smallest > 0 ? room.smallest : tiniest_letters;
	const float squares = room.width / letter * std::max(room.height / letter, 1.0f);
	std::size_t end = static_cast<std::size_t>(squares * most_bytes_a_square);
	while (end < text.size() && (text[end] & 0xc0) == 0x80)
		++end;
	return text.substr(0, end);
}

// Smaller letters make other lines, so each size is tried.
TextStyle styleForBox(const std::string& text, TextStyle style, const TextRoom& room)
{
	const float smallest = room.smallest > 0 ? room.smallest : tiniest_letters;
	style.wrap_width = room.width;
	while (style.size > smallest && roomForText(text, style).height > room.height)
	{
		const float next = std::max(style.size * shrink_step, smallest);
		style = scaled(style, next / style.size);
		style.size = next;
		style.wrap_width = room.width;
	}
	return style;
}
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

bool Sprite::setFile(const std::filesystem::path& file)
{
	const std::optional<std::string> frame = frameFromFile(file);
	if (!frame)
		return false;
	frame_ = *frame;
	corner = 0;
	const Size whole = frameSize(frame_);
	if (size.width <= 0 || size.height <= 0)
		size = whole;
	const float pixels_a_point = std::min(whole.width / size.width, whole.height / size.height);
	const Size seen{size.width * pixels_a_point, size.height * pixels_a_point};
	part_ = Rect{(whole.width - seen.width) / 2, (whole.height - seen.height) / 2, seen.width, seen.height};
	return true;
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

void Label::setRoom(const TextRoom& room)
{
	room_ = room;
	measure();
}

void Label::setMaxWidth(float width)
{
	setRoom({width, room_.height, room_.smallest});
}

void Label::measure()
{
	const bool has_box = room_.height > 0;
	const bool may_be_cut = room_.width > 0 && (has_box || room_.smallest > 0);
	shown_ = may_be_cut ? partWorthMeasuring(text_, room_) : std::string_view(text_);
	shown_style_ = style_;
	if (room_.width > 0)
		shown_style_ = has_box ? styleForBox(shown_, style_, room_) : styleForWidth(shown_, style_, room_);
	if (may_be_cut)
		shown_ = textCutTo(shown_, shown_style_, {room_.width, room_.height});
	size = textSize(shown_, shown_style_);
}

void Label::draw(Canvas& canvas) const
{
	TextStyle style = shown_style_;
	if (on_grey)
		style.outline_color = greyOf(style.outline_color);
	canvas.text(shown_, style, align, {}, {color});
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
		logMissing("board ground", map);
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
