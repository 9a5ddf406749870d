// One question with a yes and a no: send this friend energy? Turn gifts away, or welcome them again? The two
// questions about a contest lead nowhere, since the river knows no contests. Nothing opens this popup today.
#include "social/friend_action.h"

#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/gift_switch.h"
#include "runtime/names.h"
#include "runtime/screens/social.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_stop_gifts = 558;
constexpr int text_stop_gifts_question = 559;
constexpr int text_welcome_gifts = 560;
constexpr int text_welcome_gifts_question = 561;
constexpr int text_challenge = 562;
constexpr int text_after_challenge = 563;
constexpr int text_accept = 564;
constexpr int text_after_accept = 565;
constexpr int text_switch_failed = 3100;

Popup pnlConfirm;
CommonSocialData currPlayerData;
bool gifts_were_welcome = true; // when the question was asked

void sendEnergy()
{
	g_client.player->mSocialMgr.SendPower(currPlayerData.FriendId);
	pnlConfirm.remove();
}

void giftSwitchAnswered(std::int64_t error)
{
	if (error != 0)
		showTip(text_switch_failed);
	pnlConfirm.remove();
}

// The request names the wanted state, so a second tap or a request that is sent again switches nothing back.
void sendSetIsAcceptPowerRequest()
{
	setIsAcceptPowerCallback.set(pnlConfirm, giftSwitchAnswered);
	askServer(GetBasicInfo(), "setIsAcceptPower", {Value(gifts_were_welcome ? 0 : 1)});
}

void showGiftQuestion()
{
	gifts_were_welcome = IsAcceptPower(g_client.player->mCooldownMgr.units) == 1;
	pnlConfirm.setText("gift_frame/title", text(gifts_were_welcome ? text_stop_gifts : text_welcome_gifts));
	pnlConfirm.setText(
		"lblAPContent", text(gifts_were_welcome ? text_stop_gifts_question : text_welcome_gifts_question));
}
}

void win01_4_init(FriendAction type, const CommonSocialData& player)
{
	currPlayerData = player;
	pnlConfirm.open("Gui01.4", {.backKey = false});
	pnlConfirm.show("pnlSendPower", type == FriendAction::send_energy);
	pnlConfirm.show("pnlAcceptPower", type == FriendAction::allow_gifts);
	pnlConfirm.show("pnlSendCombat", type == FriendAction::challenge);
	pnlConfirm.show("pnlAcceptCombat", type == FriendAction::accept_challenge);
	pnlConfirm.setText("lblName", player.FriendName);
	showGiftQuestion();
	pnlConfirm.setText(
		"lblSendCombat", text(text_challenge) + player.FriendName + text(text_after_challenge));
	pnlConfirm.setText("lblAcceptCombat", text(text_accept) + player.FriendName + text(text_after_accept));
}

void loadFriendAction()
{
	currPlayerData = {};
	declareVar("XCmenuhomepageSelector01_32", sendEnergy);
	declareVar("XCmenuhomepageSelector01_34", sendSetIsAcceptPowerRequest);
	for (const char* yes : {"XCmenuhomepageSelector01_36", "XCmenuhomepageSelector01_38"})
		declareVar(yes, showNotOpenYet);
	for (const char* no : {"XCmenuhomepageSelector01_33", "XCmenuhomepageSelector01_35",
			 "XCmenuhomepageSelector01_37", "XCmenuhomepageSelector01_39"})
		declareVar(no, [] { pnlConfirm.remove(); });
}
