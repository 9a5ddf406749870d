#include "cards/trial.h"

#include "cards/carousel.h"
#include "core/steps.h"
#include "rules/cards/card_tables.h"
#include "runtime/screens/cards.h"
#include "runtime/screens/level.h"
#include "runtime/state/map_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int trial_level = 1001;
constexpr int trial_cards = 4400100; // plus the slot
constexpr double question_after = 0.4;

constexpr int text_trial_over = 4312;
}

void beginHeroTrial(int slot)
{
	if (tryPlaySecondsLeft(slot) == 0)
		SetTryTimes(slot);
	forgetChosenBoosters();
	gui14_Init(trial_level, trial_cards + slot);
}

NodePtr heroOnTrial(int trial_card)
{
	const NodePtr companion = getLayoutNode("Cards_companion", Point{0, 0});
	const auto place = static_cast<std::size_t>(trial_card - trial_cards - 1);
	if (const auto card = getBaseCardDataWithDataId(CardIDs.at(place)))
		showCard(*memberOf(*companion, "card"), *card, true);
	show(*companion, "card/not_owned", false);
	return companion;
}

void endHeroTrial(int trial_card)
{
	showHeroCards(trial_card - trial_cards);
	after(question_after, appLifetime(), [] { showTip(text(text_trial_over)); });
}
