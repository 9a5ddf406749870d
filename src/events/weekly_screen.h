// What the star battle and the monster road do alike around their rankings and rewards: how the screen comes
// and goes, the day's plays, the rules, last week's prize.
#pragma once

#include "core/value.h"
#include "runtime/ui/popup.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

class actMgr;
actMgr& activities(); // of the player who plays

constexpr int text_no_prize = 3860; // last week's rank has brought none

struct WeeklyScreen
{
	int level = 0;
	std::string layout;   // of the screen itself; its popups are numbered after `family`
	std::string family;   // "Gui31"
	std::string handlers; // "XCmenu31"

	Popup screen = {};
	Popup desc = {};            // the rules
	Popup friendAwardNode = {}; // the prize for a rank among friends

	void declareHandlers();

	// False without a link, and the player has been told. `from_hub`: a sentence tells what the event is.
	bool open(Node* parent, bool from_hub);
	void close();
	void advertise() const; // now and then, to a player who has plays and has never paid

	void showLastWeeksPrize(std::int64_t rank, int text_without_prize = text_no_prize);
	// A title over what the rank brings; for a rank that brings nothing, the words that say so.
	void showRankPrize(std::int64_t rank, const std::string& title, int text_without_prize);
	void celebrate(const Value& reply) const; // a tier or a box was taken

	// Monday's first hour counts the last week. A screen that is open then asks by itself once it is over.
	void onceWeekIsCounted(std::function<void()> ask) const;

private:
	void showRules();
	void turnRulesTo(std::string_view page) const;
	void claimRankPrize();
	void goToLevels();
};
