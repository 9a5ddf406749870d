// Lessons are data: one record tells how a lesson opens, and one for each step what it shows, which touch it
// allows and which step comes next. What a record cannot say, a function of its own does.
#pragma once

#include "board/cells.h"

#include <optional>
#include <vector>

// The words in a bubble's last line.
constexpr int tap_to_go_on = 316;
constexpr int swipe_as_shown = 419;
constexpr int try_the_swipe = 453;

constexpr double guideShowDelay = 0; // the next frame

enum FingerType
{
	kUp = 1,
	kRight,
	kDown,
	kLeft,
	kClick,
};

// The one touch that reaches the board: a swipe from this cell, or a tap on it.
struct TaughtMove
{
	FingerType way = kClick;
	Cell from{};

	Cell to() const;
};

enum class Mascot
{
	usual, // at the left; at the right on the levels that show a booster there
	mirrored,
	none,
};

struct Bubble
{
	int words = 0; // a text's number; 0: no bubble
	int hint = 0;  // the small line below; 0: none
	int tip = 2;   // where it stands: see `tipPositions`
	Mascot mascot = Mascot::usual;
};

struct LayersAt
{
	int code = 0;
	std::vector<Cell> cells{}; // those without such a layer are left out
};

enum class Mask
{
	dim,
	clear, // it still stops every touch
	none,  // the lesson is over, or has nothing to say
};

enum class Shows
{
	nothing,
	goalTip,
	goalPanel,
	pictureTip, // of this level; its button runs the next step
};

enum class Skip
{
	none,
	right,
	left,
};

// What becomes of the mask when the taught swipe is made.
enum class AfterSwap
{
	maskGoes,
	maskStays, // and clears up
	maskStaysClear,
};

// What brings a step. Most say nothing: the step before them asks for a tap or for a move.
enum class Comes
{
	as_asked,
	by_tap,
	after_move,  // once the board rests
	when_called, // `RookieGuider2("2805")`, wherever that thing happens
};

// How a lesson begins, while its level's board is set up. It shows nothing: `next` comes when play begins.
struct Opening
{
	const char* id = "";
	int level = 0;
	bool (*when)() = nullptr; // false: no board, no `also`, and `otherwise` in place of `next`

	// As they look on the screen, top row first: "0 6 3 .. / 0 1 2 ..". The refills stand above the board.
	const char* board = nullptr;
	const char* refills = nullptr;

	void (*also)() = nullptr;
	const char* next = nullptr;
	const char* otherwise = nullptr;
};

struct Step
{
	const char* id = "";
	int level = 0; // for steps that several lessons share: this record is that level's. 0: everybody's
	Comes comes = Comes::as_asked;

	// At once.
	void (*first)() = nullptr;
	bool ends_script = false; // new pieces come by chance again

	// The rest comes so many seconds later, behind a clear mask.
	std::optional<double> delay{};
	Mask mask = Mask::dim;
	Bubble bubble{};
	std::vector<LayersAt> layers{}; // above the mask; all keep their order of the board
	std::vector<Cell> framed{};
	std::vector<Cell> lifted{};
	std::optional<TaughtMove> move{}; // finger and gate
	AfterSwap swap = AfterSwap::maskGoes;
	Shows shows = Shows::nothing;
	Skip skip = Skip::none;
	bool tap = false; // a tap goes on, from a second later
	void (*also)() = nullptr;
	const char* next = nullptr; // none: `also` names it, or nothing follows
};

// While the game loads.
void addOpenings(std::vector<Opening> openings);
void addSteps(std::vector<Step> steps);
void forgetSteps();

// How most lessons end: the goal, a tap, and the level is the player's.
Step goalTipStep(const char* id, const char* next);
Step endStep(const char* id, void (*also)() = nullptr);

const std::vector<Opening>& allOpenings();
const std::vector<Step>& allSteps();
