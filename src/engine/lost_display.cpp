#include "engine/lost_display.h"

#include "core/log.h"

#include <SDL.h>
#include <SDL_syswm.h>

namespace
{
bool is_lost = false;

#ifdef SDL_VIDEO_DRIVER_X11
int reportLoss(Display*)
{
	force_print("The display has gone: the game saves and ends.");
	return 0;
}

void noteLoss(Display*, void*)
{
	is_lost = true;
}

// From Xlib, which SDL loads in the same way when there is an X server.
template <class Function>
void callXlib(const char* name, auto... arguments)
{
	void* xlib = SDL_LoadObject("libX11.so.6");
	if (const auto function = xlib ? reinterpret_cast<Function*>(SDL_LoadFunction(xlib, name)) : nullptr)
		function(arguments...);
}
#endif
}

void watchDisplay(SDL_Window* window)
{
	is_lost = false;
#ifdef SDL_VIDEO_DRIVER_X11
	SDL_SysWMinfo info;
	SDL_VERSION(&info.version);
	if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
		return;
	callXlib<decltype(XSetIOErrorExitHandler)>(
		"XSetIOErrorExitHandler", info.info.x11.display, noteLoss, nullptr);
	callXlib<decltype(XSetIOErrorHandler)>(
		"XSetIOErrorHandler", reportLoss); // the usual one ends the process
#endif
}

bool isDisplayLost()
{
	return is_lost;
}
