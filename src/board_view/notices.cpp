// Praise for a chain of matches, short texts over the board, and the mascot who takes part.
#include "board/view.h"
#include "board_view/board_frame.h"
#include "board_view/mascot.h"
#include "board_view/node_pool.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "board_view/sparks.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/battle_table.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

namespace
{
constexpr int great_praise = 1;
constexpr int text_small_praise = 2101;
constexpr int text_great_praise = 2102;
constexpr float mascot_hears_after = 0.1f;

const Spray confetti{.frames = {"Fx_petal_1", "Fx_petal_2", "Fx_petal_4", "Fx_petal_6", "Fx_star"},
	.count = 30,
	.seconds = 1.2f,
	.speed = 420,
	.gravity = -260,
	.end_scale = 0.8f,
	.area = 40};

void setWords(Node* notice, int text_number)
{
	if (auto* words = notice ? notice->member<Label>("words") : nullptr)
		words->setText(text(text_number));
}

void begin(Node& mascot, int kind)
{
	mascot.visible = true;
	const bool wins = kind == TypePlayerStartWin;
	const std::string timeline = "Timeline" + std::to_string(wins ? TypePlayerStartAction : kind);
	mascot.play(timeline);
	if (kind == TypePlayerActionStandBy)
		return;
	later(mascot.timelineLength(timeline),
		[wins]
		{
			if (!wins)
				return playPlayerActionType(TypePlayerActionStandBy);
			pveAroundEffect();
			if (Node* dancer = gui17_Table.player.get())
				dancer->play("Timeline" + std::to_string(TypePlayerActionActive));
		});
}
}

void playPlayerActionType(int kind)
{
	later(mascot_hears_after,
		[kind]
		{
			if (Node* mascot = gui17_Table.player.get())
				begin(*mascot, kind);
		});
}

void playPlayerActionType(PlayerAction action)
{
	playPlayerActionType(action == PlayerAction::Magic ? TypePlayerActionMagic
			: action == PlayerAction::Afried           ? TypePlayerActionAfried
													   : TypePlayerStartWin);
}

void showPVECombatTip(int size, Done done)
{
	if (checkIsRookieStep())
		return later(0, std::move(done));
	const bool great = size == great_praise;
	const char* timeline = great ? "Timeline3" : "Timeline2";
	battlePlaySound(Sound::effect, great ? "QV_Supergood.mp3" : "QV_good.mp3");
	setWords(showEffect(upperEffects(), "Gui17_10", getGui17_10Point(), timeline, 30),
		great ? text_great_praise : text_small_praise);
	if (Node* layer = upperEffects(); layer && great && boardLayer())
		spray(confetti, gameViewPointConvertTo(getGui17_10Point(), *boardLayer(), layer));
	later(layoutSeconds("Gui17_10", timeline),
		[great, done = std::move(done)]
		{
			if (great)
				playPlayerActionType(TypePlayerStartAction);
			done();
		});
}

void pveCommonTipView(int text_number)
{
	setWords(showEffect(lowerEffects(), "Gui06.3", {}, "open", 40), text_number);
}
