// One question about another player, with a yes and a no. Only the gift of energy can be carried out so far:
// the river knows no contests, and nobody can turn gifts away.
#include "social/friend_action.h"

#include "player/client.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/popup.h"
#include "runtime/screens/social.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

namespace
{
constexpr int text_challenge = 562;
constexpr int text_after_challenge = 563;
constexpr int text_accept = 564;
constexpr int text_after_accept = 565;

Popup pnlConfirm;
CommonSocialData currPlayerData;

void sendEnergy()
{
	g_client.player->mSocialMgr.SendPower(currPlayerData.FriendId);
	pnlConfirm.remove();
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
	pnlConfirm.setText(
		"lblSendCombat", text(text_challenge) + player.FriendName + text(text_after_challenge));
	pnlConfirm.setText("lblAcceptCombat", text(text_accept) + player.FriendName + text(text_after_accept));
}

void loadFriendAction()
{
	currPlayerData = {};
	declareVar("XCmenuhomepageSelector01_32", sendEnergy);
	for (const char* yes :
		{"XCmenuhomepageSelector01_34", "XCmenuhomepageSelector01_36", "XCmenuhomepageSelector01_38"})
		declareVar(yes, showNotOpenYet);
	for (const char* no : {"XCmenuhomepageSelector01_33", "XCmenuhomepageSelector01_35",
			 "XCmenuhomepageSelector01_37", "XCmenuhomepageSelector01_39"})
		declareVar(no, [] { pnlConfirm.remove(); });
}
