#include "runtime/ui/words_box.h"

#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "runtime/ui/popup.h"

namespace
{
constexpr double mirror_seconds = 0.2;
constexpr Color hint_color{141, 187, 199};
constexpr Color ink{0, 0, 0};
constexpr const char* cursor = "|";

void mirrorField(const Node& box, const std::string& hint)
{
	TextField& field = wordsField(box);
	field.moveCursor(CursorWay::end); // the only place at which the label can show it
	const bool is_empty = field.text().empty();
	Label& label = *box.member<Label>("words");
	label.setText(is_empty ? hint : field.text() + (field.isOpen() ? cursor : ""));
	label.color = is_empty ? hint_color : ink;
	show(box, "writing", field.isOpen());
}
}

TextField& wordsField(const Node& box)
{
	return *box.member<TextField>("field");
}

void letWordsBeWritten(Node& box, std::function<std::string()> hint)
{
	const auto mirror = [&box, hint = std::move(hint)] { mirrorField(box, hint()); };
	Button& sheet = *box.member<Button>("sheet");
	sheet.visible = true;
	sheet.handler_name = "writeWords"; // for `playtest`
	sheet.on_tap = [&box](int, Button*) { wordsField(box).open(); };
	mirror();
	every(mirror_seconds, box.lifetime(), mirror);
}
