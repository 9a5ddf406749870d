#include "runtime/ui/long_text.h"

#include "engine/scene/layout.h"
#include "engine/scene/list_view.h"
#include "engine/scene/widgets.h"
#include "engine/text/letters.h"
#include "runtime/ui/popup.h"

#include <algorithm>

void setLongText(const Popup& popup, std::string_view window, const std::string& words)
{
	auto* list = popup.member<ListView>(window);
	const NodePtr row = list ? buildLayout(list->row_layout) : nullptr;
	const auto* line = row ? row->member<Label>("words") : nullptr;
	if (!line)
		return;
	TextStyle style = line->style();
	style.wrap_width = list->size.width - 2 * style.outline;
	std::vector<std::string> lines = textLines(words, style);

	// Marks stand out of their line above and below, and the window would cut them.
	const float mark_room = list->row_length / 3;
	const float spare = list->size.height - static_cast<float>(lines.size()) * list->row_length;
	const float top = std::max(spare / 2, mark_room);
	if (spare < 2 * mark_room)
		lines.emplace_back();
	list->showRows(static_cast<int>(lines.size()),
		[lines, top](int index, Node& row_shown)
		{
			setText(row_shown, "words", lines[static_cast<std::size_t>(index)]);
			row_shown.position.y -= top;
		});
	list->setOffset(0);
}
