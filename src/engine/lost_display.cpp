#include "engine/lost_display.h"

#include "core/log.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <poll.h>

namespace
{
bool is_lost = false;
int wayland_connection = -1;

void reportLoss()
{
	force_print("The display has gone: the game saves and ends.");
}

// From the display's own library, which SDL loads in the same way.
template <class Function>
Function* findIn(const char* library, const char* name)
{
	void* const loaded = SDL_LoadObject(library);
	return loaded ? reinterpret_cast<Function*>(SDL_LoadFunction(loaded, name)) : nullptr;
}

#ifdef SDL_VIDEO_DRIVER_X11
int xServerGone(Display*)
{
	reportLoss();
	return 0;
}

void noteLoss(Display*, void*)
{
	is_lost = true;
}

void watchXServer(Display* display)
{
	constexpr auto xlib = "libX11.so.6";
	if (const auto set = findIn<decltype(XSetIOErrorExitHandler)>(xlib, "XSetIOErrorExitHandler"))
		set(display, noteLoss, nullptr);
	if (const auto set = findIn<decltype(XSetIOErrorHandler)>(xlib, "XSetIOErrorHandler"))
		set(xServerGone); // the usual one ends the process
}
#endif
}

void watchDisplay(SDL_Window* window)
{
	is_lost = false;
	wayland_connection = -1;
	SDL_SysWMinfo info;
	SDL_VERSION(&info.version);
	if (!SDL_GetWindowWMInfo(window, &info))
		return;
#ifdef SDL_VIDEO_DRIVER_X11
	if (info.subsystem == SDL_SYSWM_X11)
		watchXServer(info.info.x11.display);
#endif
#ifdef SDL_VIDEO_DRIVER_WAYLAND
	if (info.subsystem == SDL_SYSWM_WAYLAND)
		if (const auto connectionOf = findIn<int(wl_display*)>("libwayland-client.so.0", "wl_display_get_fd"))
			wayland_connection = connectionOf(info.info.wl.display);
#endif
}

bool isDisplayLost()
{
	pollfd connection{wayland_connection, 0, 0}; // tells only of its end
	if (!is_lost && wayland_connection >= 0 && ::poll(&connection, 1, 0) > 0)
	{
		is_lost = true;
		reportLoss();
	}
	return is_lost;
}
