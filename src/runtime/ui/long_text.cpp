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
	const std::vector<std::string> lines = textLines(words, style);
	const float spare = list->size.height - static_cast<float>(lines.size()) * list->row_length;
	list->showRows(static_cast<int>(lines.size()),
		[lines, lower = std::max(spare, 0.0f) / 2](int index, Node& shown)
		{
			setText(shown, "words", lines[static_cast<std::size_t>(index)]);
			shown.position.y -= lower;
		});
	list->setOffset(0);
}
