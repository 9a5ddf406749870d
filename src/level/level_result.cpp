// From the end of an attempt to its result screen: the streak of wins, the booking, the stars.
#include "board/attempt.h"
#include "board/game.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/node.h"
#include "engine/settings.h"
#include "level/battle_screen.h"
#include "level/belongings.h"
#include "level/result_screen.h"
#include "player/progress/level_records.h"
#include "rules/events/weekly_events.h"
#include "runtime/screens/cards.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/setting_keys.h"

namespace
{
constexpr int last_level_without_streak = 1010;
constexpr const char* streaks[] = {setting_key::wins_towards_ten, setting_key::wins_towards_twenty};
constexpr double before_closing = 0.3;
constexpr float effects_fade = 0.1f; // the board rises a little meanwhile, and then drops without them

void countStreak()
{
	if (PGameData.wayPoint <= last_level_without_streak)
		return;
	for (const char* streak : streaks)
		setSetting(streak, PGameData.won ? settingNumber(streak) + 1 : 0);
	saveSettings();
}

// The light, the boss and whatever else lies above the board. It is made anew for each attempt.
void fadeWhatLiesAboveBoard()
{
	for (Node* layer : {gui17_Table.gameFightViewLayer.get(), gui17_Table.gameFightViewLayer1.get()})
		if (layer)
			layer->run(fadeTo(effects_fade, 0));
}

void pveTurnToCheckView()
{
	if (!gui17_Table.gameLayer)
		return;
	after(before_closing, attemptLifetime(),
		[]
		{
			Node& screen = *gui17_Table.gameLayer;
			screen.play("over");
			fadeWhatLiesAboveBoard();
			after(screen.timelineLength("over"), attemptLifetime(),
				[]
				{
					clearGameViewElemenets();
					attemptLifetime().renew(); // nothing of it may move on behind the result
					if (PGameData.trial_card)
						return endHeroTrial(PGameData.trial_card);
					// The weekly events always show what was reached, even where no reshuffle found a move.
					pveCheckView(PGameData.won || isWeeklyLevel(PGameData.wayPoint));
				});
		});
}
}

// A player who meets the goal but not the first star's score has not won. The two weekly events need no star.
void levelEnded(bool goal_met)
{
	PGameData.honor = static_cast<int>(starsFor(PGameData.wayPoint, PGameData.PVEScore));
	PGameData.won = goal_met && (PGameData.honor > 0 || isWeeklyLevel(PGameData.wayPoint));
	if (PGameData.trial_card)
		return pveTurnToCheckView();
	addTodayPlayTimes();
	countStreak();
	UploadPVE(pveTurnToCheckView);
}
