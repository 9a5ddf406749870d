// The window itself, as SDL shows it on a display that nobody has: a click goes in, and a picture comes out.
#include "engine/scene/widgets.h"
#include "engine/screen.h"
#include "engine/stage.h"

#include <SDL.h>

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

	static void click(int x)
	{
		for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
		{
			SDL_Event event{};
			event.button.type = type;
			event.button.button = SDL_BUTTON_LEFT;
			event.button.x = x;
			event.button.y = middle;
			SDL_PushEvent(&event);
		}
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
