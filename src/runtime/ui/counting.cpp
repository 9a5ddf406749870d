#include "runtime/ui/counting.h"

#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/text/formats.h"

namespace
{
constexpr float count_seconds = 0.7f;
}

void countTo(Label& label, long long from, long long to)
{
	const auto showPart = [&label, from, to](float part)
	{
		const double way = static_cast<double>(to - from) * part;
		label.setText(getCommaNumberString(from + static_cast<long long>(way)));
	};
	label.stopActions();
	label.squash = {1, 1};
	label.run(together(easeOut(during(count_seconds, showPart)),
		sequence(squashTo(0.12f, {1.25f, 1.25f}), overshoot(squashTo(0.25f, {1, 1})))));
}
