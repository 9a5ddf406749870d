#include "account/notices.h"

#include "account/sign_in.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/settings.h"
#include "player/client.h"
#include "player/link/connection.h"
#include "player/link/device_ids.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/storage/data_loop.h"
#include "rules/calendar.h"
#include "rules/protocol/records.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/state/tables.h"
#include "runtime/text/formats.h"
#include "runtime/text/level_names.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

#include <array>
#include <optional>

namespace
{
constexpr float gain_seconds = 1; // with its fading
constexpr float gain_fades = 0.2f;
constexpr int text_saved_game_unreadable = 2860;
constexpr int text_cannot_save = 2861;
constexpr double time_to_read = 3; // s
constexpr int many_waiting = 100;  // operations: the player is told to look for a link

Popup prompt;
Popup conflict_notice;
std::string told_conflict; // the words on it
Popup offline_notice;
Handle<Node> saving_notice;
bool saving_notice_was_read = false;

void closePrompt(std::optional<bool> answer)
{
	prompt.remove();
	LoginWexinCallBack(answer);
}

void signOut()
{
	prompt.remove();
	forgetBoundId();
	setlogoutWithFacebook();
	setlogoutWithWeChat();
	refreshButton();
}

// The words of the notice that this player has not read yet. They are kept in the settings: a level that begins takes
// the notice away with the map, and the game may be closed before the next one shows.
std::string unreadConflictKey()
{
	return "dataConflict" + std::to_string(g_client.getAccountId());
}

void showDataConflict()
{
	const std::string words = settingText(unreadConflictKey());
	if (words.empty() || conflict_notice)
		return;
	told_conflict = words;
	conflict_notice.open("Hint003", {.backKey = false});
	conflict_notice.setText("words", words);
}

// The data may have been replaced once more meanwhile: that is told next.
void conflictWasRead()
{
	if (settingText(unreadConflictKey()) == told_conflict)
		dropSetting(unreadConflictKey());
	saveSettings();
	conflict_notice.close(showDataConflict);
}

bool hasPlayedOnAlone()
{
	return g_client.player && g_client.player->mPacketCache.allPacketCount() >= many_waiting &&
		!CheckNetConnected() && !loginAwaitsAnswer();
}

void tellOfMerge(MergeOutcome outcome)
{
	if (outcome == MergeOutcome::none)
		return;
	LoginWexinCallBack.clear();
	if (outcome == MergeOutcome::merged_and_more)
		LoginWexinCallBack.set(appLifetime(),
			[](std::optional<bool>)
			{
				LoginWexinCallBack.clear();
				ShowLoginWexin(3, text(140));
			});
	ShowLoginWexin(3, text(outcome == MergeOutcome::not_merged ? 139 : 138));
}
}

void ShowLoginWexin(int kind, const std::string& words)
{
	prompt.remove();
	const bool facebook = checkloginInWithFacebook();
	const bool only_tells = kind == 1 || kind == 3;
	if ((facebook && only_tells) || (!facebook && !checkloginInWithWeChat()))
		return;
	constexpr std::array<const char*, 4> timelines = {
		"Timelineweixin", "Timelineweixintanchang", "Timelineweixintanchang2", "Timelineweixinzhuxiao"};
	constexpr int sign_out = 4;
	prompt.open(facebook ? "Gui27.99" : "Gui27.59",
		{.opening = timelines[static_cast<std::size_t>(kind) - 1],
			.blocker = kind == sign_out,
			.backKey = false});
	if (!words.empty())
		prompt.setText("words" + std::to_string(kind), words);
}

void showArmedNotices()
{
	showDataConflict();
	if (hasPlayedOnAlone())
		offline_notice.open("Hint004", {.backKey = false});
	tellOfMerge(std::exchange(LoginWexinFlag, MergeOutcome::none));
}

void loadNotices()
{
	prompt = {};
	conflict_notice = {};
	offline_notice = {};
	saving_notice_was_read = false;
	LoginWexinCallBack.clear();
	LoginWexinFlag = MergeOutcome::none;
	declareVar("Login_weixin_01", [] { closePrompt(true); });
	declareVar("Login_weixin_02", [] { closePrompt(false); });
	declareVar("Login_weixin_03", [] { closePrompt({}); });
	declareVar("Login_weixin_04", [] { closePrompt({}); });
	declareVar("Login_weixin_05", signOut);
	declareVar("Login_weixin_06", [] { prompt.remove(); });
	declareVar("Hint001_03", conflictWasRead);
	declareVar("Hint001_04", [] { offline_notice.close(); });
}

// --- what the player's data asks for ---

void showGain(const BasicRecord& before, const BasicRecord& now)
{
	const std::int64_t coins = now.Money - before.Money;
	const std::int64_t gold = now.Gold - before.Gold;
	if (coins <= 0 && gold <= 0)
		return;
	Popup notice;
	notice.open("Gui06.3", {.at = {}, .backKey = false});
	notice.setText("words",
		coins > 0 ? text(text_coins_gained) + getCommaNumberString(coins)
				  : text(text_gold_gained) + getCommaNumberString(gold));
	if (notice)
		notice.layer()->run(sequence(wait(gain_seconds - gain_fades), fadeTo(gain_fades, 0), removeNode()));
}

// Once in a run, and for each player who could not be read. A notice that a change of scene has cut short
// does not count.
void showSavingFails()
{
	if (takeNewsOfUnreadableData())
		saving_notice_was_read = false;
	if (saving_notice || saving_notice_was_read)
		return;
	saving_notice = showLastingTip(g_client.only_in_memory ? text_saved_game_unreadable : text_cannot_save);
	if (saving_notice)
		after(time_to_read, saving_notice->lifetime(), [] { saving_notice_was_read = true; });
}

void showDataWasReplaced(std::int64_t level)
{
	setSetting(unreadConflictKey(),
		text(535) + std::to_string(levelNumber(level)) + text(536) +
			dateInWords(wallSeconds(), "%d/%m/%Y %H:%M"));
	saveSettings();
}
