// The card shows who a player is and how far he has come. It offers one thing at most: to ask for friendship,
// to send a friend energy, or to write one's own words.
#include "social/player_card.h"

#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "rules/protocol/names.h"
#include "rules/protocol/result_codes.h"
#include "rules/social.h"
#include "runtime/names.h"
#include "runtime/screens/social.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"
#include "runtime/ui/words_box.h"

#include <map>

namespace
{
constexpr std::int64_t levels_are_counted_from = 1000;

constexpr int text_saved = 1335;
constexpr int text_unusable_signs = 1336;
constexpr int text_write_here = 3934;

// What the player is told, by the server's code.
struct Toasts
{
	std::map<std::int64_t, int> known;
	int otherwise;

	void tell(std::int64_t code) const
	{
		showTip(text(known.contains(code) ? known.at(code) : otherwise), TipColor::grey);
	}
};
const Toasts request_toasts{
	{{SEND_MAKE_SUCC, 1370}, {ERROR_MAKE_ALREADY, 1371}, {MAKE_FRIEND_WITH_SELF, 1372},
		{IS_YOUR_FRIEND_ALREADY, 1373}, {IS_YOUR_FRIEND_FULL, 1374}},
	1375};
const Toasts energy_toasts{
	{{0, 1340}, {ERROR_INDEX, 1341}, {no_gifts_left, 1342}, {gift_given_already, 1343}}, 1344};

Popup CPlayerInfoNode;
CommonSocialData CPlayerInfoTable;
Popup& card = CPlayerInfoNode;
const CommonSocialData& shown = CPlayerInfoTable;

void showFacts()
{
	showPortrait(*card, shown);
	card.setText("id", text(text_id) + std::to_string(shown.FriendId));
	card.setNumber("level", shown.MaxMapId % levels_are_counted_from);
	card.setText("stars", getCommaNumberString(shown.MaxStart));
	if (!shown.PersonalWords.empty())
		card.setText("motto/words", shown.PersonalWords);
}

std::string ownWordsOrHint()
{
	return shown.PersonalWords.empty() ? text(text_write_here) : shown.PersonalWords;
}

void offer(CardMode mode)
{
	card.show("ornament", mode == CardMode::view);
	card.show("ask_friend", mode == CardMode::ask_friend);
	card.show("send_energy", mode == CardMode::send_energy);
	card.show("save", mode == CardMode::own);
	if (mode == CardMode::own)
		letWordsBeWritten(*card.member("motto"), ownWordsOrHint);
}

// Both answers are told also when the card has gone.
void askToBeFriends()
{
	if (!CheckNetConnected(true))
		return;
	makeFriendCallback.set(appLifetime(),
		[asking = card](std::int64_t code) mutable
		{
			makeFriendCallback.clear();
			request_toasts.tell(code);
			asking.close();
		});
	g_client.player->mSocialMgr.MakeFriend(shown.FriendId);
}

void sendEnergy()
{
	if (!CheckNetConnected(true))
		return;
	sendPowerCallback3.set(appLifetime(),
		[](std::int64_t code, const Value&)
		{
			sendPowerCallback3.clear();
			energy_toasts.tell(code);
		});
	g_client.player->mSocialMgr.SendPower(shown.FriendId);
	card.close();
}

void saveWords()
{
	const std::string words = wordsField(*card.member("motto")).text();
	if (!words.empty() && words != shown.PersonalWords)
	{
		if (!safeCheck(words) || checkUtfBytes(words))
			return showTip(text_unusable_signs);
		g_client.player->mBasicInfo.changePersonalWords(words);
	}
	showTip(text_saved);
	card.close();
}
}

void showPlayerInfo(Node* parent, const CommonSocialData& player, CardMode mode)
{
	card.remove();
	if (player.FriendId == 0)
		return;
	CPlayerInfoTable = player;
	card.open("Gui40", {.parent = parent});
	if (!card)
		return;
	showFacts();
	const bool is_friend =
		shown.FriendId != g_client.GetPlayerId() && g_client.player->mSocialMgr.getUnit(shown.FriendId);
	offer(is_friend ? CardMode::send_energy : mode);
}

void loadPlayerCard()
{
	CPlayerInfoTable = {};
	declareVar("XCmenu34_01", [] { card.close(); });
	declareVar("XCmenu34_02", askToBeFriends);
	declareVar("XCmenu34_03", sendEnergy);
	declareVar("XCmenu34_04", saveWords);
	declareVar("writeWords"); // each box opens its own field: see letWordsBeWritten
}
