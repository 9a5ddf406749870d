// The window itself, on SDL's dummy display: a click goes in, and a picture comes out.
#include "engine/scene/widgets.h"
#include "engine/stage.h"
#include "engine/text/text_field.h"
#include "engine/window.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace
{
constexpr Screen size{320, 480}; // a pixel for each design point
constexpr int left = 40, right = 280, middle = 240;

// Where the player clicks, a square lights up.
struct WindowTest : Stage
{
	WindowTest()
	{
		setenv("SDL_VIDEODRIVER", "dummy", 1);
		EXPECT_TRUE(openWindow("", {}, size));
		scene->setTouch({.ended = [this](const Touch& touch) { lightUp(touch.at.x); }});
	}
	~WindowTest() override
	{
		closeWindow();
		setScreen(before.width, before.height);
		unsetenv("SDL_VIDEODRIVER");
	}

	void lightUp(float x) const
	{
		const auto square = std::make_shared<ColorLayer>(Color{}, 1.0f, Size{20, 20});
		square->anchor = {0.5f, 0.5f};
		square->position = {x, middle};
		scene->addChild(square);
	}

	static void mouse(Uint32 type, int x)
	{
		SDL_Event event{};
		event.type = type;
		if (type == SDL_MOUSEMOTION)
			event.motion = {.type = type, .state = SDL_BUTTON_LMASK, .x = x, .y = middle};
		else
			event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = middle};
		SDL_PushEvent(&event);
	}

	static void click(int x)
	{
		mouse(SDL_MOUSEBUTTONDOWN, x);
		mouse(SDL_MOUSEBUTTONUP, x);
	}

	// In the window, after one more frame.
	bool isLit(int x)
	{
		EXPECT_TRUE(readInput());
		frames(1);
		showFrame();
		SDL_Window* window = nullptr;
		for (Uint32 id = 1; !window && id < 100; ++id)
			window = SDL_GetWindowFromID(id);
		const SDL_Surface& shown = *SDL_GetWindowSurface(window);
		const auto* row = static_cast<const Uint8*>(shown.pixels) + middle * shown.pitch;
		return (reinterpret_cast<const Uint32*>(row)[x] & 0xffffffu) != 0;
	}

	const Screen before = screen();
};

TEST_F(WindowTest, AClickIsHeardAndItsAnswerSeen)
{
	EXPECT_FALSE(isLit(left));
	click(left);
	EXPECT_TRUE(isLit(left));
	EXPECT_FALSE(isLit(right));
}

TEST_F(WindowTest, ADragIsFollowed)
{
	scene->setTouch({.moved = [this](const Touch& touch) { lightUp(touch.at.x); }});
	mouse(SDL_MOUSEBUTTONDOWN, left);
	mouse(SDL_MOUSEMOTION, right);
	EXPECT_TRUE(isLit(right));
	EXPECT_FALSE(isLit(left));
}

TEST_F(WindowTest, CtrlVPastesOnAnyKeyboard)
{
	constexpr SDL_Keycode thai_letter = 0x0E2D;
	const struct
	{
		SDL_Keycode letter; // on the key where others have their V
		Uint16 held;
		const char* typed; // what the keyboard makes of it
		const char* expected;
	} keys[] = {
		{SDLK_v, KMOD_LCTRL, "", "code"},
		{thai_letter, KMOD_RCTRL, "อ", "code"},
		{thai_letter, KMOD_NONE, "อ", "อ"},
		{SDLK_k, KMOD_LCTRL, "", ""},
	};
	SDL_version library;
	SDL_GetVersion(&library);
	const bool hears_pushed_text = library.patch < 50; // an SDL 2 that stands on SDL 3 crashes
	const auto field = std::make_shared<TextField>(Size{100, 30}, TextStyle{});
	scene->addChild(field);
	field->open();
	setClipboardText("code");
	for (const auto& key : keys)
	{
		const bool types = *key.typed != 0;
		if (types && !hears_pushed_text)
			continue;
		field->setText("");
		SDL_Event event{};
		event.key = {.type = SDL_KEYDOWN, .keysym = {SDL_SCANCODE_V, key.letter, key.held, 0}};
		SDL_PushEvent(&event);
		if (types)
		{
			event.text = {.type = SDL_TEXTINPUT};
			SDL_strlcpy(event.text.text, key.typed, sizeof(event.text.text));
			SDL_PushEvent(&event);
		}
		EXPECT_TRUE(readInput());
		EXPECT_EQ(field->text(), key.expected);
	}
}

// Monitors differ in their pace, and a slow machine needs longer for a frame.
TEST_F(WindowTest, GameTimeKeepsToTheClockAtAnyPace)
{
	using Clock = std::chrono::steady_clock;
	using Seconds = std::chrono::duration<double>;
	constexpr double beat = 1.0 / 60, longest_frame = 0.1;
	for (const int frames_a_second : {50, 75, 144})
	{
		double given = 0, least = 0,
			   most = 0; // a busy machine may halt the test between two looks at the clock
		const Clock::time_point start = Clock::now();
		frameSeconds();
		Clock::time_point before = start, after = Clock::now();
		for (int frame = 1; frame <= frames_a_second / 2; ++frame)
		{
			std::this_thread::sleep_until(
				start + std::chrono::duration_cast<Clock::duration>(Seconds(frame) / frames_a_second));
			const Clock::time_point last_before = std::exchange(before, Clock::now());
			const double seconds = frameSeconds();
			const Clock::time_point last_after = std::exchange(after, Clock::now());
			EXPECT_GT(seconds, 0);
			given += seconds;
			least += std::min(Seconds(before - last_after).count(), longest_frame);
			most += std::min(Seconds(after - last_before).count(), longest_frame);
		}
		EXPECT_GT(given, least - beat) << frames_a_second;
		EXPECT_LT(given, most + beat) << frames_a_second;
	}
}

TEST_F(WindowTest, AfterAMinuteAloneEverySecondFrameIsShownUntilTheNextClick)
{
	EXPECT_FALSE(isLit(left)); // the window has opened
	advanceGameTime(61);
	int shown = 0;
	for (const int x : {40, 80, 120, 160})
	{
		lightUp(static_cast<float>(x));
		shown += isLit(x);
	}
	EXPECT_EQ(shown, 2);
	for (const int x : {200, 240})
	{
		click(x);
		EXPECT_TRUE(isLit(x));
	}
}
}
