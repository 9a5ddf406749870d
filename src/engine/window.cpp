#include "engine/window.h"

#include "core/clock.h"
#include "engine/draw/disk_cache.h"
#include "engine/draw/gpu_painter.h"
#include "engine/draw/pictures.h"
#include "engine/draw/surfaces.h"
#include "engine/lost_display.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/text/text_field.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <numeric>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

namespace
{
constexpr float display_share = 0.92f; // of the display's height: frame and title need the rest
constexpr double longest_frame = 0.1;  // after a hitch the game goes on where it was, it does not leap
constexpr long tidy_frames = 60;       // between two looks for unused pictures
constexpr double minute_alone = 60;    // of game time without input: then every second frame is shown
constexpr double usual_refresh = 1.0 / 60;

using Clock = std::chrono::steady_clock;

struct Window
{
	SDL_Window* window = nullptr;
	SDL_Renderer* gpu = nullptr; // none: drawn in memory
	std::unique_ptr<Pixels> memory;
	WindowEvents events;
	Screen shape;      // that the screens were fitted to: it holds for the run
	PixelBox game;     // the part of the window that shows the game, in pixels
	float density = 1; // pixels for each unit of the mouse's position
	std::vector<SDL_FingerID> fingers;
	bool typing = false, hidden = false, holds_ctrl = false;
	double refresh = usual_refresh; // seconds from one frame to the next
	double owed = 0;                // seconds by which game time lags behind the clock; below 0 it leads
	Clock::time_point last_frame, next_frame;
	double last_input = 0; // game time
	long frames = 0;
};
Window view;
std::string own_clipboard;
std::string own_title;

constexpr int mouse = 0; // fingers count from 1

// --- its shape ---

// The largest area of the game's shape that fits. Screens are laid out for the exact shape, so it grows in
// whole steps of it: 2 by 3 pixels for the design's own.
Screen inShape(int width, int height)
{
	constexpr int largest_step = 80;
	const Screen shape = view.shape;
	const int common = std::gcd(shape.width, shape.height);
	const int step_width = shape.width / common, step_height = shape.height / common;
	const int steps = std::min(width / step_width, height / step_height);
	if (steps > 0 && step_height <= largest_step)
		return {steps * step_width, steps * step_height};
	const float factor = std::min(static_cast<float>(width) / static_cast<float>(shape.width),
		static_cast<float>(height) / static_cast<float>(shape.height));
	const auto scaled = [factor](int side)
	{ return std::max(static_cast<int>(static_cast<float>(side) * factor), 1); };
	return {scaled(shape.width), scaled(shape.height)};
}

// The game keeps its shape in a window of any other; dark bars fill the rest.
void fitWindow()
{
	int width = 0, height = 0, units = 0;
	SDL_GetWindowSize(view.window, &units, nullptr);
	if (view.gpu)
		SDL_GetRendererOutputSize(view.gpu, &width, &height);
	else
		SDL_GetWindowSizeInPixels(view.window, &width, &height);
	if (width <= 0 || height <= 0 || units <= 0)
		return;
	view.density = static_cast<float>(width) / static_cast<float>(units);
	const Screen game = inShape(width, height);
	setScreen(game.width, game.height);
	view.game.left = (width - game.width) / 2;
	view.game.top = (height - game.height) / 2;
	view.game.right = view.game.left + game.width;
	view.game.bottom = view.game.top + game.height;
	if (!view.gpu)
		view.memory = std::make_unique<Pixels>(game.width, game.height);
}

void chooseSize(std::optional<Screen> wish)
{
	view.shape = wish.value_or(screen());
	Screen game = view.shape;
	SDL_Rect room{0, 0, 0, 0};
	if (SDL_GetDisplayUsableBounds(0, &room) == 0 && room.h > 0)
		if (!wish || wish->width > room.w || wish->height > room.h)
			game = inShape(room.w, static_cast<int>(static_cast<float>(room.h) * display_share));
	setScreen(game.width, game.height);
}

// A driver that only pretends to be a GPU is slower than drawing in memory.
bool isRealGpu(SDL_Renderer* gpu)
{
	SDL_RendererInfo info;
	if (SDL_GetRendererInfo(gpu, &info) != 0 || !(info.flags & SDL_RENDERER_ACCELERATED))
		return false;
	using GetString = const unsigned char* (*)(unsigned);
	constexpr unsigned gl_renderer = 0x1F01;
	const auto get_string = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
	const unsigned char* name =
		std::strncmp(info.name, "opengl", 6) == 0 && get_string ? get_string(gl_renderer) : nullptr;
	const std::string_view text = name ? reinterpret_cast<const char*>(name) : "";
	return text.find("llvmpipe") == text.npos && text.find("softpipe") == text.npos &&
		text.find("Software") == text.npos;
}

SDL_Window* makeWindow(const char* title, Uint32 flags)
{
	return SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, screen().width,
		screen().height, SDL_WINDOW_RESIZABLE | flags);
}

// Draws with the graphics card where there is one, else in memory.
void makeWindow(const char* title)
{
	view.window = makeWindow(title, SDL_WINDOW_ALLOW_HIGHDPI);
	if (view.window)
		view.gpu = SDL_CreateRenderer(view.window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
	if (!view.window || (view.gpu && isRealGpu(view.gpu)))
		return;
	if (view.gpu)
		SDL_DestroyRenderer(std::exchange(view.gpu, nullptr));
	SDL_DestroyWindow(view.window);
	view.window = makeWindow(title, 0); // under Wayland a surface in memory knows no scale
}

void showIcon()
{
	constexpr int side = 128;
	Picture* icon = frameExists("Icon") ? artPicture("Icon") : nullptr;
	const PixelsPtr drawn = icon ? icon->fit(side, side) : nullptr;
	if (!drawn)
		return;
	SDL_Surface* surface = surfaceOver(*drawn, drawn->box(), SDL_PIXELFORMAT_ARGB8888);
	SDL_SetWindowIcon(view.window, surface);
	SDL_FreeSurface(surface);
}

// --- input ---

Point designPoint(float x, float y) // pixels of the window
{
	return {(x - static_cast<float>(view.game.left)) / static_cast<float>(view.game.width()) * design_width,
		(static_cast<float>(view.game.bottom) - y) / static_cast<float>(view.game.height()) * design_height};
}

Point mousePoint(int x, int y)
{
	// The middle of the pixel that it points to.
	return designPoint(
		(static_cast<float>(x) + 0.5f) * view.density, (static_cast<float>(y) + 0.5f) * view.density);
}

Point fingerPoint(const SDL_TouchFingerEvent& finger)
{
	int width = 0, height = 0;
	SDL_GetWindowSize(view.window, &width, &height);
	return designPoint(finger.x * static_cast<float>(width) * view.density,
		finger.y * static_cast<float>(height) * view.density);
}

int fingerNumber(SDL_FingerID id)
{
	const auto found = std::find(view.fingers.begin(), view.fingers.end(), id);
	return found == view.fingers.end() ? 0 : static_cast<int>(found - view.fingers.begin()) + 1;
}

int newFinger(SDL_FingerID id)
{
	constexpr SDL_FingerID lifted = -1;
	if (const int known = fingerNumber(id))
		return known;
	if (const int free = fingerNumber(lifted))
	{
		view.fingers[static_cast<std::size_t>(free - 1)] = id;
		return free;
	}
	view.fingers.push_back(id);
	return static_cast<int>(view.fingers.size());
}

void fingerLifted(const SDL_TouchFingerEvent& finger)
{
	if (const int number = fingerNumber(finger.fingerId))
	{
		view.fingers[static_cast<std::size_t>(number - 1)] = -1;
		touchEnded(number, fingerPoint(finger));
	}
}

// Ctrl+V. A Thai keyboard, as any whose letters are not Latin, has it where others have their V.
bool isPaste(const SDL_Keysym& key)
{
	constexpr SDL_Keycode last_latin = 0x24F;
	const bool is_other_letter = key.sym > last_latin && !(key.sym & SDLK_SCANCODE_MASK);
	return (key.mod & KMOD_CTRL) &&
		(key.sym == SDLK_v || (is_other_letter && key.scancode == SDL_SCANCODE_V));
}

void keyPressed(const SDL_KeyboardEvent& key)
{
	const bool back = key.keysym.sym == SDLK_ESCAPE || key.keysym.sym == SDLK_AC_BACK;
	if (openTextField())
	{
		if (key.keysym.sym == SDLK_BACKSPACE)
			textErased();
		else if (key.keysym.sym == SDLK_DELETE)
			textErasedAhead();
		else if (key.keysym.sym == SDLK_LEFT || key.keysym.sym == SDLK_RIGHT)
			textCursorMoved(key.keysym.sym == SDLK_LEFT ? CursorWay::left : CursorWay::right);
		else if (key.keysym.sym == SDLK_HOME || key.keysym.sym == SDLK_END)
			textCursorMoved(key.keysym.sym == SDLK_HOME ? CursorWay::start : CursorWay::end);
		else if (key.keysym.sym == SDLK_RETURN || key.keysym.sym == SDLK_KP_ENTER || back)
			textDone(); // as on a phone, back puts the keyboard away first
		else if (isPaste(key.keysym))
			textTyped(clipboardText());
	}
	else if (back && !key.repeat && view.events.back_key)
		view.events.back_key();
}

void setHidden(bool hidden)
{
	if (std::exchange(view.hidden, hidden) == hidden)
		return;
	if (const auto& tell = hidden ? view.events.background : view.events.foreground)
		tell();
}

bool leavesWithFocus()
{
	return view.events.leaves_with_focus && view.events.leaves_with_focus();
}

// Called when the window opens, and when it has moved to another display.
void followRefresh()
{
	SDL_DisplayMode mode;
	const bool is_known = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(view.window), &mode) == 0 &&
		mode.refresh_rate > 0;
	view.refresh = is_known ? 1.0 / mode.refresh_rate : usual_refresh;
	while (!view.gpu && view.refresh < 1.0 / 76) // every second refresh of a fast display is enough
		view.refresh *= 2;
	view.owed = 0;
}

// False when the player closed the window.
bool handle(const SDL_Event& event)
{
	switch (event.type)
	{
	case SDL_QUIT:
		return false;
	case SDL_WINDOWEVENT:
		if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
			fitWindow();
		else if (event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED)
			followRefresh();
		else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
			setHidden(true);
		else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST && leavesWithFocus())
			setHidden(true);
		else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED ||
			event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED)
			setHidden(false);
		break;
	case SDL_MOUSEBUTTONDOWN:
		if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
		{
			SDL_CaptureMouse(SDL_TRUE); // a drag may leave the window and come back
			touchBegan(mouse, mousePoint(event.button.x, event.button.y));
		}
		break;
	case SDL_MOUSEMOTION:
		if ((event.motion.state & SDL_BUTTON_LMASK) && event.motion.which != SDL_TOUCH_MOUSEID)
			touchMoved(mouse, mousePoint(event.motion.x, event.motion.y));
		break;
	case SDL_MOUSEBUTTONUP:
		if (event.button.button == SDL_BUTTON_LEFT && event.button.which != SDL_TOUCH_MOUSEID)
		{
			SDL_CaptureMouse(SDL_FALSE);
			touchEnded(mouse, mousePoint(event.button.x, event.button.y));
		}
		break;
	case SDL_MOUSEWHEEL:
		wheelTurned(
			mousePoint(event.wheel.mouseX, event.wheel.mouseY), {event.wheel.preciseX, event.wheel.preciseY});
		break;
	case SDL_FINGERDOWN:
		touchBegan(newFinger(event.tfinger.fingerId), fingerPoint(event.tfinger));
		break;
	case SDL_FINGERMOTION:
		if (const int number = fingerNumber(event.tfinger.fingerId))
			touchMoved(number, fingerPoint(event.tfinger));
		break;
	case SDL_FINGERUP:
		fingerLifted(event.tfinger);
		break;
	case SDL_KEYDOWN:
	case SDL_KEYUP:
		view.holds_ctrl = event.key.keysym.mod & KMOD_CTRL;
		if (event.type == SDL_KEYDOWN)
			keyPressed(event.key);
		break;
	case SDL_TEXTINPUT:
		if (!view.holds_ctrl) // Ctrl makes a letter a command, but a Thai one comes as text, too
			textTyped(event.text.text);
		break;
	default:
		break;
	}
	return true;
}

// --- pace ---

// Where nothing waits for the display, frames are spaced evenly here.
void keepPace()
{
	const auto interval =
		std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(view.refresh));
	view.next_frame += interval;
	const Clock::time_point now = Clock::now();
	if (view.next_frame < now)
		view.next_frame = now;
	std::this_thread::sleep_until(view.next_frame);
}

// The game plays every frame all the same, so that nothing in it runs slower.
bool isFrameSkipped()
{
	return view.frames % 2 != 0 && gameTime() - view.last_input > minute_alone;
}

void showMemory()
{
	SDL_Surface* window = SDL_GetWindowSurface(view.window);
	if (!window)
		return;
	const Pixels& memory = *view.memory;
	SDL_Surface* drawn = surfaceOver(memory, memory.box(), SDL_PIXELFORMAT_XRGB8888);
	SDL_Rect place{view.game.left, view.game.top, memory.width(), memory.height()};
	SDL_BlitSurface(drawn, nullptr, window, &place);
	SDL_FreeSurface(drawn);
	SDL_UpdateWindowSurface(view.window);
}

bool isSet(const char* variable)
{
	const char* value = std::getenv(variable);
	return value && *value;
}

// When no display answers, SDL falls back on a driver that shows nothing. That is right only for somebody who
// has asked for it.
bool reachDisplay()
{
	if (isSet("SDL_VIDEODRIVER"))
		return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
	std::string drivers = isSet("DISPLAY") ? "x11" : "";
	if (isSet("WAYLAND_DISPLAY"))
		drivers += drivers.empty() ? "wayland" : ",wayland";
	SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, drivers.c_str(), SDL_HINT_OVERRIDE);
	return !drivers.empty() && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}
}

bool openWindow(const char* title, WindowEvents events, std::optional<Screen> wish)
{
	SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
	SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
	SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
	SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
	SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
	SDL_SetHint(SDL_HINT_APP_NAME, title); // for the desktop's mixer
	if (!reachDisplay())
		return false;
	// SDL's Wayland driver has no surface in memory of its own: there a texture takes its place.
	const bool is_wayland = std::strcmp(SDL_GetCurrentVideoDriver(), "wayland") == 0;
	SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, is_wayland ? "1" : "0");
	chooseSize(wish);
	own_title = title;
	view.events = std::move(events);
	makeWindow(title);
	if (!view.window || (!view.gpu && !SDL_GetWindowSurface(view.window)))
		throw std::runtime_error(
			std::string("this desktop shows no picture in its window (") + SDL_GetError() + ").");
	watchDisplay(view.window);
	followRefresh();
	SDL_StopTextInput();
	showIcon();
	fitWindow();
	startWorkerThreads();
	beginPictureFrame(std::min(screen().scaleX(), screen().scaleY()));
	drawArtAhead();
	view.last_frame = view.next_frame = Clock::now();
	view.last_input = gameTime();
	return true;
}

bool readInput()
{
	SDL_Event event;
	while (!isDisplayLost() && SDL_PollEvent(&event))
	{
		view.last_input = gameTime();
		if (!handle(event))
			return false;
	}
	if (isDisplayLost())
		return false;
	const bool types = openTextField() != nullptr;
	if (types != view.typing)
		types ? SDL_StartTextInput() : SDL_StopTextInput();
	view.typing = types;
	return true;
}

void showFrame()
{
	if (isFrameSkipped())
		keepPace();
	else if (view.gpu)
	{
		SDL_RenderSetClipRect(view.gpu, nullptr);
		SDL_SetRenderDrawColor(view.gpu, 0, 0, 0, 255);
		SDL_RenderClear(view.gpu);
		GpuPainter painter(view.gpu, view.game);
		drawRunningScene(painter);
		SDL_RenderPresent(view.gpu);
		view.next_frame = Clock::now();
	}
	else if (view.memory)
	{
		MemoryPainter painter(*view.memory);
		drawRunningScene(painter);
		showMemory();
		keepPace();
	}
	if (++view.frames % tidy_frames == 0)
		forgetUnusedPictures();
}

// Frames are shown at the display's beat: small differences in measuring must not make movement tremble. What
// rounding gives or takes comes back little by little, so that game time stays with the clock on every
// display.
double frameSeconds()
{
	constexpr double nearly = 0.24;    // of a beat: so far may game time lead or lag
	constexpr double paid_back = 0.06; // of what is owed, in a frame on the beat
	const Clock::time_point now = Clock::now();
	const double measured = std::chrono::duration<double>(now - view.last_frame).count();
	view.last_frame = now;
	if (measured >= longest_frame)
		return longest_frame;

	const double beats = std::max(std::round(measured / view.refresh), 1.0) * view.refresh;
	const double most = nearly * view.refresh;
	if (std::abs(measured - beats) >= most)
		return measured;
	const double due = view.owed + measured;
	const double given = std::clamp(beats + paid_back * view.owed, due - most, due + most);
	view.owed = due - given;
	return given;
}

void closeWindow()
{
	if (!view.window)
		return;
	forgetAllPictures();
	stopWorkerThreads();
	if (view.gpu)
		SDL_DestroyRenderer(view.gpu);
	SDL_DestroyWindow(view.window);
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
	view = {};
}

const std::string& windowTitle()
{
	return own_title;
}

void setWindowTitle(const std::string& title, Attention attention)
{
	own_title = title;
	if (!view.window)
		return;
	SDL_SetWindowTitle(view.window, title.c_str());
	SDL_FlashWindow(view.window, attention == Attention::asked ? SDL_FLASH_UNTIL_FOCUSED : SDL_FLASH_CANCEL);
}

std::string clipboardText()
{
	if (!view.window)
		return own_clipboard;
	char* text = SDL_GetClipboardText();
	std::string copy = text ? text : "";
	SDL_free(text);
	return copy;
}

void setClipboardText(const std::string& text)
{
	own_clipboard = text;
	if (view.window)
		SDL_SetClipboardText(text.c_str());
}
