#include "not_built_yet/closed_door.h"

#include "core/log.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

void notBuiltYet(std::string_view name)
{
	constexpr int text_not_open_yet = 1315;
	dlog("not built yet:", name);
	showTip(text(text_not_open_yet));
}
