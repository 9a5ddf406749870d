#include "core/clock.h"
#include "engine/touch.h"
#include "engine/widgets.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr Color placeholder_color{150, 140, 125};
constexpr double blink_seconds = 1;

Handle<TextField>& open_field()
{
	static Handle<TextField> field;
	return field;
}

// Bytes of the character that begins here; 0 when it is none.
std::size_t characterLength(std::string_view text)
{
	const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
	const unsigned char first = byte(0);
	const std::size_t bytes = first < 0x80 ? 1
		: first < 0xc2                     ? 0
		: first < 0xe0                     ? 2
		: first < 0xf0                     ? 3
		: first < 0xf5                     ? 4
										   : 0;
	if (bytes > text.size())
		return 0;
	for (std::size_t i = 1; i < bytes; ++i)
		if ((byte(i) & 0xc0) != 0x80)
			return 0;
	return bytes;
}
}

std::vector<std::string> charactersOf(std::string_view text)
{
	std::vector<std::string> characters;
	while (!text.empty())
	{
		const std::size_t bytes = characterLength(text);
		if (bytes > 0)
			characters.emplace_back(text.substr(0, bytes));
		text.remove_prefix(std::max<std::size_t>(bytes, 1));
	}
	return characters;
}

TextField::TextField(Size box, TextStyle style) : style_(style)
{
	size = box;
	anchor = {0.5f, 0.5f};
	TouchHandler handler;
	handler.priority = popup_priority;
	handler.covers = [this](Point at) { return contains(at); };
	handler.ended = [this](const Touch& touch)
	{
		if (contains(touch.at))
			open();
	};
	setTouch(std::move(handler));
}

void TextField::setText(const std::string& text)
{
	text_.clear();
	type(text);
}

void TextField::type(const std::string& typed)
{
	int room =
		limit > 0 ? limit - static_cast<int>(charactersOf(text_).size()) : static_cast<int>(typed.size());
	for (const std::string& character : charactersOf(typed))
	{
		const auto first = static_cast<unsigned char>(character[0]);
		const bool is_control = first < 0x20 || first == 0x7f;
		const bool is_digit = first >= '0' && first <= '9';
		if (is_control || (digits_only && !is_digit))
			continue;
		if (room-- <= 0)
			return;
		text_ += character;
	}
}

void TextField::erase()
{
	while (!text_.empty() && (static_cast<unsigned char>(text_.back()) & 0xc0) == 0x80)
		text_.pop_back();
	if (!text_.empty())
		text_.pop_back();
}

void TextField::open()
{
	open_field() = this;
}

void TextField::close()
{
	if (isOpen())
		open_field() = nullptr;
}

bool TextField::isOpen() const
{
	return open_field().get() == this;
}

void TextField::draw(Canvas& canvas) const
{
	std::string shown = text_;
	if (secret)
	{
		shown.clear();
		for (std::size_t i = 0; i < charactersOf(text_).size(); ++i)
			shown += "•";
	}
	const bool is_hint = shown.empty() && !isOpen();
	const std::string& written = is_hint ? placeholder : shown;
	const Size text = written.empty() ? Size{} : textSize(written, style_);

	// A text longer than the field shows its end, where the player types.
	const float left = std::min(0.0f, size.width - text.width);
	canvas.clip({0, 0, size.width, size.height});
	if (!written.empty())
		canvas.text(written, style_, -1, {left, (size.height - text.height) / 2},
			{.color = is_hint ? placeholder_color : color});
	const bool caret_shows = std::fmod(gameTime(), blink_seconds) < blink_seconds / 2;
	if (isOpen() && caret_shows)
		canvas.fill({std::min(left + text.width + 1, size.width - 2), (size.height - style_.size) / 2, 1.5f,
						style_.size},
			{.color = color});
	canvas.unclip();
}

TextField* openTextField()
{
	TextField* field = open_field().get();
	return field && field->isRunning() ? field : nullptr;
}

namespace
{
void change(void (*edit)(TextField&, const std::string&), const std::string& typed)
{
	TextField* field = openTextField();
	if (!field)
		return;
	const NodePtr alive = field->weak_from_this().lock();
	const std::string before = field->text();
	edit(*field, typed);
	if (const auto told = field->on_change; told && field->text() != before)
		told();
}
}

void textTyped(const std::string& text)
{
	change([](TextField& field, const std::string& typed) { field.type(typed); }, text);
}

void textErased()
{
	change([](TextField& field, const std::string&) { field.erase(); }, "");
}

void textDone()
{
	TextField* field = openTextField();
	if (!field)
		return;
	const NodePtr alive = field->weak_from_this().lock();
	field->close();
	if (const auto told = field->on_done)
		told();
}
