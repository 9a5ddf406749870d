#include "engine/text/text_field.h"

#include "core/clock.h"
#include "engine/scene/touch.h"
#include "engine/text/letters.h"

#include <algorithm>
#include <cmath>

namespace
{
constexpr Color placeholder_color{150, 140, 125};
constexpr double blink_seconds = 1;
constexpr float cursor_width = 1.5f;
constexpr float side_margin = 10; // the box on which the text stands takes touches up to its ends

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
		if (!contains(touch.at))
			return;
		open();
		putCursorAt(toScreen().inverse()(touch.at).x - side_margin);
	};
	setTouch(std::move(handler));
}

void TextField::setText(const std::string& text)
{
	text_.clear();
	cursor_ = 0;
	type(text);
}

bool TextField::belongs(const std::string& character) const
{
	const auto first = static_cast<unsigned char>(character[0]);
	const bool is_control = first < 0x20 || first == 0x7f;
	const bool is_digit = first >= '0' && first <= '9';
	return !is_control && (is_digit || !digits_only);
}

// How many of them fit. A Thai letter is not cut from its vowel or tone: it stays out with them.
std::size_t TextField::roomFor(const std::vector<std::string>& characters) const
{
	std::ptrdiff_t length = std::ssize(charactersOf(text_)), bytes = std::ssize(text_);
	std::size_t count = 0;
	for (const std::string& character : characters)
	{
		bytes += std::ssize(character);
		if ((limit > 0 && ++length > limit) || (byte_limit > 0 && bytes > byte_limit))
			break;
		++count;
	}
	while (count > 0 && count < characters.size() && belongTogether(characters[count - 1], characters[count]))
		--count;
	return count;
}

bool TextField::type(const std::string& typed)
{
	std::vector<std::string> characters = charactersOf(typed);
	std::erase_if(characters, [this](const std::string& character) { return !belongs(character); });
	const std::size_t room = roomFor(characters);
	for (std::size_t i = 0; i < room; ++i)
	{
		text_.insert(cursor_, characters[i]);
		cursor_ += characters[i].size();
	}
	followCursor();
	return room == characters.size();
}

void TextField::erase()
{
	const std::size_t end = cursor_;
	while (cursor_ > 0 && characterLength(std::string_view(text_).substr(--cursor_)) == 0)
		continue;
	text_.erase(cursor_, end - cursor_);
	followCursor();
}

void TextField::eraseAhead()
{
	text_.erase(cursor_, letterAfter(cursor_) - cursor_);
	followCursor();
}

// --- the cursor ---

// Behind the letter that begins here, and behind its marks. Dots hide marks too: each is one of its own.
std::size_t TextField::letterAfter(std::size_t place) const
{
	const std::string_view text = text_;
	while (place < text.size())
	{
		place += characterLength(text.substr(place));
		if (secret || !beginsWithMark(text.substr(place)))
			break;
	}
	return place;
}

void TextField::moveCursor(CursorWay way)
{
	switch (way)
	{
	case CursorWay::left:
	{
		std::size_t before = 0;
		while (letterAfter(before) < cursor_)
			before = letterAfter(before);
		cursor_ = before;
		break;
	}
	case CursorWay::right:
		cursor_ = letterAfter(cursor_);
		break;
	case CursorWay::start:
		cursor_ = 0;
		break;
	case CursorWay::end:
		cursor_ = text_.size();
		break;
	}
	followCursor();
}

void TextField::putCursorAt(float x)
{
	const auto distance = [&](std::size_t place) { return std::abs(widthUpTo(place) - scrolled_ - x); };
	cursor_ = 0;
	while (cursor_ < text_.size() && distance(letterAfter(cursor_)) <= distance(cursor_))
		cursor_ = letterAfter(cursor_);
	followCursor();
}

// A text that is longer than the field moves just so far that the cursor is seen.
void TextField::followCursor()
{
	const float room = std::max(size.width - 2 * side_margin - cursor_width, 0.0f),
				cursor = widthUpTo(cursor_);
	scrolled_ = std::clamp(scrolled_, cursor - room, cursor);
	scrolled_ = std::max(std::min(scrolled_, widthUpTo(text_.size()) - room), 0.0f);
	cursor_moved_ = gameTime();
}

std::string TextField::shownUpTo(std::size_t place) const
{
	if (!secret)
		return text_.substr(0, place);
	std::string dots;
	for (std::size_t count = charactersOf(text_.substr(0, place)).size(); count > 0; --count)
		dots += "•";
	return dots;
}

float TextField::widthUpTo(std::size_t place) const
{
	return textSize(shownUpTo(place), style_).width;
}

// --- the keyboard ---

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
	const bool is_hint = text_.empty() && !isOpen();
	const std::string written = is_hint ? placeholder : shownUpTo(text_.size());
	const float start = side_margin - scrolled_;
	canvas.clip({side_margin, 0, size.width - 2 * side_margin, size.height});
	canvas.text(written, style_, -1, {start, (size.height - textSize(written, style_).height) / 2},
		{.color = is_hint ? placeholder_color : color});
	const bool cursor_shows = std::fmod(gameTime() - cursor_moved_, blink_seconds) < blink_seconds / 2;
	if (isOpen() && cursor_shows)
		canvas.fill({start + widthUpTo(cursor_), (size.height - style_.size) / 2, cursor_width, style_.size},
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
void change(const std::function<void(TextField&)>& edit)
{
	TextField* field = openTextField();
	if (!field)
		return;
	const NodePtr alive = field->weak_from_this().lock();
	const std::string before = field->text();
	edit(*field);
	if (const auto told = field->on_change; told && field->text() != before)
		told();
}
}

void textTyped(const std::string& text)
{
	bool fits = true;
	change([&](TextField& field) { fits = field.type(text); });
	const TextField* field = openTextField();
	if (const auto told = field && !fits ? field->on_full : nullptr)
		told();
}

void textErased()
{
	change(&TextField::erase);
}

void textErasedAhead()
{
	change(&TextField::eraseAhead);
}

void textCursorMoved(CursorWay way)
{
	change([way](TextField& field) { field.moveCursor(way); });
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
