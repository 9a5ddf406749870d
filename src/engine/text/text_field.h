// Where a player types a line, and what the keyboard does there.
#pragma once

#include "engine/draw/canvas.h"
#include "engine/scene/node.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

enum class CursorWay
{
	left,
	right,
	start,
	end
};

// One line that a player types: a name, a code. Counts characters, not bytes.
class TextField : public Node
{
public:
	TextField(Size box, TextStyle style);

	void setText(const std::string& text);
	const std::string& text() const { return text_; }

	std::string placeholder;
	int limit = 0;       // characters; 0: no limit
	int byte_limit = 0;  // a Thai letter takes three, and so does each of its marks; 0: no limit
	bool secret = false; // shows dots
	bool digits_only = false;
	std::function<void()> on_change;
	std::function<void()> on_full; // something typed has found no room
	std::function<void()> on_done; // the enter key, or a tap elsewhere

	void open(); // takes the keyboard
	void close();
	bool isOpen() const;

	void draw(Canvas& canvas) const override;

	// At the cursor, as much as fits; what does not belong is left out. False when something found no room.
	bool type(const std::string& typed);
	void erase();                   // the character before the cursor: first a letter's marks, one by one
	void eraseAhead();              // the letter after the cursor, with its marks
	void moveCursor(CursorWay way); // never between a letter and its marks

private:
	bool belongs(const std::string& character) const;
	std::size_t roomFor(const std::vector<std::string>& characters) const;
	std::size_t letterAfter(std::size_t place) const;
	std::string shownUpTo(std::size_t place) const;
	float widthUpTo(std::size_t place) const;
	void putCursorAt(float x);
	void followCursor();

	std::string text_;
	TextStyle style_;
	std::size_t cursor_ = 0; // bytes before it
	float scrolled_ = 0;     // so much of a long text lies left of the box
	double cursor_moved_ = 0;
};

// Characters of a text in UTF-8, by their real length; what is cut off or broken is left out.
std::vector<std::string> charactersOf(std::string_view text);

// What the keyboard reports; goes to the open field, if there is one.
void textTyped(const std::string& text);
void textErased();
void textErasedAhead();
void textCursorMoved(CursorWay way);
void textDone();
TextField* openTextField();
