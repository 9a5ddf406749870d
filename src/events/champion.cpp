// From Monday to Friday the river honours who won the last weekend. The champion has a word for everybody;
// everybody else may give a flower once a day, and is thanked for it.
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/settings.h"
#include "engine/text/letters.h"
#include "engine/text/text_field.h"
#include "events/event_parts.h"
#include "events/honours.h"
#include "events/weekly.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/progress/event_replies.h"
#include "player/social/portrait.h"
#include "rules/events/weekly_events.h"
#include "rules/protocol/names.h"
#include "rules/social.h"
#include "runtime/names.h"
#include "runtime/screens/events.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/tips.h"
#include "runtime/ui/words_box.h"

#include <algorithm>
#include <memory>

namespace
{
constexpr const char* seen_on_day = "haveShowLWAR";
constexpr double opening_delay = 1;

constexpr int text_sent = 8;
constexpr int text_too_busy_for_words = 20;
constexpr int text_flower_refused = 21;
constexpr int text_received = 22;
constexpr int text_coins_piece = 23;
constexpr int text_took_part = 25;
constexpr int text_people = 26;
constexpr int text_first_default_words = 27;
constexpr int text_last_default_words = 31;
constexpr int text_was_champion = 32;
constexpr int text_times_champion = 33;
constexpr int text_flower_given = 36;
constexpr int text_write_your_own = 1367;
constexpr int text_unusable_signs = 1368;

// Each opening brings its own: nothing of an older week or of another account stays.
struct LastWeeksResult
{
	std::vector<ActRankRow> Data = {};
	ChampionInfo championInfo = {};
	int default_words = text_too_busy_for_words;
	bool words_were_edited = false;
};
LastWeeksResult LWAR_Table;
Popup screen;
Handle<Node> question; // lies on the map while the server is asked; its answers go with it

std::int64_t myRank()
{
	const auto& rows = LWAR_Table.Data;
	const auto mine = std::ranges::find(rows, g_client.GetPlayerId(), &ActRankRow::FriendId);
	return mine == rows.end() ? 0 : mine - rows.begin() + 1;
}

// --- The words.

TextField& field()
{
	return wordsField(*screen.member("speech"));
}

const std::string& defaultWords()
{
	return text(LWAR_Table.default_words);
}

void showWords()
{
	if (LWAR_Table.words_were_edited || field().isOpen())
		return;
	LWAR_Table.default_words = randomBetween(text_first_default_words, text_last_default_words);
	const std::string& own = LWAR_Table.championInfo.Words;
	const std::string& words = own.empty() ? defaultWords() : own;
	if (myRank() == 1)
		field().setText(words);
	else
		screen.setText("speech/words", drawablePart(words));
}

void letChampionWrite()
{
	field().on_change = [] { LWAR_Table.words_were_edited = true; };
	letWordsBeWritten(*screen.member("speech"), defaultWords);
}

void sendWords()
{
	const std::string& words = field().text();
	if (words.empty() || words == defaultWords())
		return showTip(text_write_your_own);
	if (!safeCheck(words) || checkUtfBytes(words))
		return showTip(text_unusable_signs);
	g_client.player->mActMgr.SendChampionWords(words);
}

void wordsWereAnswered(std::int64_t code, const Value&)
{
	if (code == 0)
		showTip(text_sent);
}

// --- The flowers.

bool hasGivenToday()
{
	return g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_SENDFLOWER) != nullptr;
}

void showFlowers()
{
	screen.setText("flowers", getCommaNumberString(LWAR_Table.championInfo.Flower));
	screen.member<Button>("give")->showGrey(hasGivenToday());
}

void throwPetals()
{
	const auto petals = std::make_shared<Burst>(BurstStyle{.frames = {"Login_petal1", "Login_petal2"},
		.count = 28,
		.seconds = 1.4f,
		.speed = 130,
		.gravity = -140});
	screen.member("petals")->addChild(petals);
}

void giveFlower()
{
	if (hasGivenToday())
		return showTip(text_flower_given);
	g_client.player->mActMgr.SendChampionFlower();
}

void flowerWasAnswered(std::int64_t code, const Value& reply)
{
	if (code == event_refusal::flower_given)
		showTip(text_flower_refused);
	if (code != 0 || !screen)
		return;
	LWAR_Table.championInfo.Flower = reply["flowerCount"].whole();
	showFlowers();
	throwPetals();
	otherButtonsLieHere(); // the second click of two would only hear that it was given

	const GrantedReward thanks = readGranted(reply);
	const bool is_coins = thanks.money != 0;
	const std::string words = text(text_received) +
		getCommaNumberString(is_coins ? thanks.money : thanks.gold) +
		text(is_coins ? text_coins_piece : text_gold_piece);
	jumpanimation(middle_of_screen, thanks.money, is_coins ? 0 : thanks.gold, {},
		[words] { showTip(words, TipColor::grey); });
}

// --- The screen.

void showChampion()
{
	const ActRankRow& first = LWAR_Table.Data.front();
	const ChampionInfo& info = LWAR_Table.championInfo;
	showPortrait(*screen, playerOf(first));
	screen.setText("id", text(text_id) + std::to_string(first.FriendId));
	screen.setText("score", text(text_score) + getCommaNumberString(first.Record));
	screen.setText(
		"titles", text(text_was_champion) + std::to_string(info.championTimes) + text(text_times_champion));
	screen.setText(
		"joined", text(text_took_part) + getCommaNumberString(info.PlayerCount) + text(text_people));
}

void showOwnRank()
{
	const std::int64_t rank = myRank();
	screen.show("NoRankNode", rank == 0);
	screen.show("RankNode", rank != 0);
	screen.setNumber("rank", rank);
	screen.show("ChampionNode", rank == 1);
	screen.show("sendFlowNode", rank != 1);
}

void fillRow(int index, Node& row)
{
	const ActRankRow& ranked = LWAR_Table.Data.at(static_cast<std::size_t>(index));
	showRankMedal(row, index + 1);
	showPortrait(row, playerOf(ranked));
	setText(row, "score", getCommaNumberString(ranked.Record));
	show(row, "mine", ranked.FriendId == g_client.GetPlayerId());
}

void refresh()
{
	if (!screen)
		return;
	showChampion();
	showOwnRank();
	showFlowers();
	showWords();
	screen.member<ListView>("ranking")->showRows(static_cast<int>(LWAR_Table.Data.size()), fillRow);
}

void showLastWeekActResult(const LastWeeksResult& result)
{
	screen.open("Gui32.13");
	if (!screen)
		return;
	LWAR_Table = result;
	refresh();
	if (myRank() == 1)
		letChampionWrite();
	SendChampionWordsCallback.set(screen, wordsWereAnswered);
	SendChampionFlowerCallback.set(screen, flowerWasAnswered);
	followData(screen, showFlowers); // tomorrow there is another flower to give
	fetchPicturesFor(screen, LWAR_Table.Data, refresh);
}

void openCard(int, Button* button)
{
	if (const std::size_t row = rowOf(*button); row < LWAR_Table.Data.size())
		openCardOf(LWAR_Table.Data[row].FriendId, screen);
}

void toggleRewardTip()
{
	if (Node* tip = screen.member("rewardTip"))
		tip->visible = !tip->visible;
}

// --- Asking. The ranking comes at once, the champion through the queue; without the first nothing opens.

std::int64_t today()
{
	return wallSeconds() / ONE_DAY_SEC;
}

void championHasCome(LastWeeksResult& result, const Value& reply)
{
	const std::optional<ChampionInfo> champion = readChampion(reply);
	if (!champion || result.Data.empty())
		return;
	GetChampionInfoCallback.clear();
	result.championInfo = *champion;
	setSetting(seen_on_day, today());
	saveSettings();
	after(opening_delay, question->lifetime(), [result] { showLastWeekActResult(result); });
}
}

bool hasSeenLastWeeksResultToday()
{
	return settingNumber(seen_on_day) == today();
}

void refreshLWAR()
{
	const std::int64_t now = wallSeconds();
	if (isEventDay(weekend_level, now) || isWeekBeingCounted(now) || !gui27_Table.gameLayer ||
		!CheckNetConnected())
		return;
	if (question)
		question->remove();
	const NodePtr asking = makeNode();
	gui27_Table.gameLayer->addChild(asking);
	question = asking;

	const auto result = std::make_shared<LastWeeksResult>();
	getGlobleLastActRankCallback1.set(
		*asking, [result](const Value& reply) { result->Data = readActRanking(reply); });
	GetChampionInfoCallback.set(*asking, [result](const Value& reply) { championHasCome(*result, reply); });
	g_client.player->mSocialMgr.RequestGetGlobleLastActRank(weekend_level);
	g_client.player->mActMgr.GetChampionInfo();
}

void loadChampionScreen()
{
	LWAR_Table = {};
	declareVar("XCmenu3213_01", [] { screen.close(); });
	declareVar("XCmenu3213_02", sendWords);
	declareVar("XCmenu3213_03", giveFlower);
	declareVar("XCmenu3213_04", toggleRewardTip);
	declareVar("XCMemuGui3214", openCard);
}
