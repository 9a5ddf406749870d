// Something was shared, a friend's invitation has opened the app: the phone's side reports it by the name of
// an entry point, and each report goes to the screen that waits for it.
#include "account/phone_reports.h"

#include "account/sign_in.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/state/tables.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/sharing.h"
#include "runtime/ui/tips.h"

#include <charconv>
#include <optional>

namespace
{
constexpr int nothing_earned = -1;        // at the offer wall
constexpr double look_for_link_every = 1; // s

constexpr int text_nothing_earned = 1390;
constexpr int text_earned = 1391;

bool game_inited = false; // the map was open: whoever follows an invitation is there by now
Lifetime waiting_for_link;

// The result of a level is told first, then an activity.
void shareEnded(CallbackSlot<std::int64_t>& result_screen, const Value::List& arguments)
{
	const std::int64_t code = firstOf(arguments).whole(-1);
	result_screen(code);
	pveCheckViewTable.shareWeiXinCallBack.clear(); // whichever network has answered, the share is over
	pveCheckViewTable.shareFaceBookCallBack.clear();
	ActiveShareCallback(code);
}

std::optional<std::int64_t> invitingPlayer(const std::string& launch_data)
{
	const auto data = GetPayInfoTable(launch_data);
	const auto id = data.find("id");
	if (id == data.end())
		return {};
	std::int64_t number = 0;
	const char* end = id->second.data() + id->second.size();
	const auto read = std::from_chars(id->second.data(), end, number);
	return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

void befriendInvitingPlayer(const Value::List& arguments)
{
	const auto inviting = invitingPlayer(firstOf(arguments).text());
	if (inviting && g_client.player && *inviting != g_client.GetPlayerId())
		g_client.player->mSocialMgr.MakeIntimate(*inviting);
}

// The phone tells of an invitation only once, and only a server can act on it:
// so the game asks when the link stands.
void askForInvitation()
{
	waiting_for_link.renew();
	if (CheckNetConnected())
		cCheckAppData();
	else
		after(look_for_link_every, waiting_for_link, askForInvitation);
}

void OfferWallRewardCallback(const Value::List& arguments)
{
	const std::int64_t gold = firstOf(arguments).whole();
	if (gold == nothing_earned)
		showTip(text_nothing_earned);
	if (gold <= 0 || !g_client.player)
		return;
	showTip(text(text_earned) + getCommaNumberString(gold) + text(text_gold_piece), TipColor::grey);
	GetBasicInfo().addGold(gold);
	GetBasicInfo().sendServerCache("offerWallAdsreward", gold);
}
}

void onEnterMainScreen()
{
	if (!std::exchange(game_inited, true))
		askForInvitation();
}

void onEnterBackToFront()
{
	if (game_inited)
		askForInvitation();
}

bool getIsOpenVideo(Node* offered)
{
	const bool open = ServerOpenAdsDownloadedGooglePlay == Value(true);
	if (offered)
		offered->visible = open;
	return open;
}

bool isInCheck()
{
	return checkUpdateData.checking == 1;
}

void loadPhoneReports()
{
	game_inited = false;
	waiting_for_link.renew();
	ActiveShareCallback.clear();
	loadSignIn();
	declareVar("OnShareCallback",
		[](const Value::List& arguments) { shareEnded(pveCheckViewTable.shareWeiXinCallBack, arguments); });
	declareVar("ShareToFacebookCallback",
		[](const Value::List& arguments) { shareEnded(pveCheckViewTable.shareFaceBookCallBack, arguments); });
	declareVar("OnSharedPictureKept",
		[](const Value::List& arguments) { showWherePictureIs(firstOf(arguments).text()); });
	declareVar("OfferWallRewardCallback", OfferWallRewardCallback);
	declareVar("OnAppDataWeChatCallback", befriendInvitingPlayer);
	declareVar("OnGetLocationCallback", [](const Value::List&) { cStopLocation(); });
	// Where the player is and how to reach this device stays out of the log.
	for (const char* name :
		{"OnFetchLocationCallback", "HandlePushData", "HandlePushId", "inviteFriendsReward"})
		declareVar(name, [name](const Value::List&) { dlog("the phone reports:", name); });
}
