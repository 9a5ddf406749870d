// Notices a frozen game. The watch looks at the game again and again, and complains when the player can't go
// on: nothing has moved for too long, or a cascade never ends.
#pragma once

#include <string>

struct Glance
{
	bool can_press = false; // any button at all
	bool popup_open = false;
	bool in_level = false;    // an attempt is under way
	bool board_ready = false; // its rules would take a move
	bool lesson = false;      // a lesson's mask covers the buttons and leaves the board
	int moves = 0;
	std::string pieces{};
};

class FreezeWatch
{
public:
	// Seconds of game time: a request that nobody answers, and then its popup playing out.
	static constexpr double longest_standstill = 20.75;
	static constexpr double longest_cascade = 180;

	explicit FreezeWatch(double now = 0) : asked_at_(now), stirred_at_(now) {}

	// What is wrong; null while all is well.
	const char* look(const Glance& game, double now)
	{
		if (playerCanGoOn(game) || game.moves != last_.moves)
			asked_at_ = stirred_at_ = now;
		if (game.pieces != last_.pieces)
			stirred_at_ = now;
		last_ = game;
		if (now - stirred_at_ > longest_standstill)
			return "the game has frozen";
		return now - asked_at_ > longest_cascade ? "this cascade never ends" : nullptr;
	}

private:
	// In a level the pause button is no way on. That not even it can be pressed tells of a forgotten blocker.
	static bool playerCanGoOn(const Glance& game)
	{
		if (!game.in_level)
			return game.can_press;
		return game.lesson || (game.can_press && (game.board_ready || game.popup_open));
	}

	double asked_at_;
	double stirred_at_;
	Glance last_;
};
