// Three ways to a new friend: whom the server recommends, a search by id, and an invitation to somebody who
// is not on the river yet. The other one answers in the mailbox.
#include "social/friend_search.h"

#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "engine/text/text_field.h"
#include "engine/window.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "player/social/strangers.h"
#include "runtime/names.h"
#include "runtime/screens/social.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"
#include "social/friend_rows.h"

#include <algorithm>
#include <map>
#include <set>

namespace
{
constexpr int recommended_tab = 1;
constexpr int search_tab = 2;
constexpr int tabs = 3; // the last one is not open yet

constexpr const char* invitation_thumbnail = "7f020048";
constexpr int to_one_contact = 0;

constexpr int text_no_number = 1240;
constexpr int text_invitation = 1241;
constexpr int text_after_invitation = 1242;
constexpr int text_not_found = 1243;
constexpr int text_invitation_copied = 4092;
const std::map<std::int64_t, int> request_texts = {{SEND_MAKE_SUCC, 1244}, {ERROR_MAKE_ALREADY, 1245},
	{MAKE_FRIEND_WITH_SELF, 1246}, {IS_YOUR_FRIEND_ALREADY, 1247}, {IS_YOUR_FRIEND_FULL, 1248}};

struct FriendSearchData
{
	std::vector<CommonSocialData> recommandPlayers;
	// By id, as other players may stand in the rows when an answer comes.
	std::set<std::int64_t> asked; // their button is gone, also after they were scrolled away ...
	std::set<std::int64_t> sent;  // ... and these have the request
	std::optional<CommonSocialData> searchPlayerInfo;
};
FriendSearchData win0503Data;
Popup friendSearchScene;

socialMgr& social()
{
	return g_client.player->mSocialMgr;
}

TextField& idField()
{
	return *friendSearchScene.member<TextField>("iptPlyerId");
}

ListView& recommendations()
{
	return *friendSearchScene.member<ListView>("pnlRecommand");
}

const CommonSocialData& recommendedAt(int index)
{
	return win0503Data.recommandPlayers.at(static_cast<std::size_t>(index));
}

// --- What it shows.

void showTab(int tabIndex)
{
	for (int tab = 1; tab <= tabs; ++tab)
	{
		friendSearchScene.show("tab_" + std::to_string(tab) + "/chosen", tab == tabIndex);
		friendSearchScene.show("page_" + std::to_string(tab), tab == tabIndex);
	}
	if (tabIndex != search_tab)
		idField().close();
}

void showFoundPlayer()
{
	const auto& found = win0503Data.searchPlayerInfo;
	friendSearchScene.show("pnlSearchInfo", found.has_value());
	friendSearchScene.show("nobody_found", !found);
	if (found)
		showStrangerFacts(*friendSearchScene.member("pnlSearchInfo"), *found);
}

// Remembers players who were asked in another way: the game itself forgets that after two minutes.
bool hasRequest(std::int64_t player)
{
	if (g_client.player->mCooldownMgr.GetCoolDownInfoByID_cache(player))
		win0503Data.sent.insert(player);
	return win0503Data.sent.contains(player);
}

void fillRecommendation(int index, Node& row)
{
	const CommonSocialData& player = recommendedAt(index);
	const bool is_asked = win0503Data.asked.contains(player.FriendId);
	showStrangerFacts(row, player);
	show(row, "add", !is_asked);
	show(row, "sent", is_asked && hasRequest(player.FriendId));
	for (const char* button : {"card", "add"})
		memberOf(row, button)->tag = index;
}

void showRecommendations()
{
	recommendations().showRows(static_cast<int>(win0503Data.recommandPlayers.size()), fillRecommendation);
	recommendations().setOffset(0);
	friendSearchScene.show("nobody_recommended", win0503Data.recommandPlayers.empty());
}

// --- What the server answers.

void searchAnswered(std::int64_t code, const Value& reply)
{
	win0503Data.searchPlayerInfo.reset();
	if (code == ERROR_QUERY_SUCC)
		win0503Data.searchPlayerInfo = readFoundPlayer(reply);
	else
		showTip(text_not_found);
	showFoundPlayer();
}

void recommendationsCame(std::int64_t, const Value& reply)
{
	win0503Data.recommandPlayers = readRecommendedPlayers(reply);
	win0503Data.asked.clear();
	showRecommendations();
}

void requestAnswered(std::int64_t code)
{
	showTip(request_texts.contains(code) ? request_texts.at(code) : text_no_friendship);
}

// --- Its buttons.

void askForRecommendations()
{
	social().RecommandFriend();
}

void openRecommendations()
{
	showTab(recommended_tab);
	askForRecommendations();
}

// "0x1F" or "1e9" would be somebody else's id. The field is too short for more digits than an id can hold.
void search()
{
	if (!CheckNetConnected(true))
		return;
	const std::string& typed = idField().text();
	const auto isDigit = [](char sign) { return sign >= '0' && sign <= '9'; };
	if (typed.empty() || !std::all_of(typed.begin(), typed.end(), isDigit))
		return showTip(text_no_number);
	social().QueryPlayer(std::stoll(typed));
}

// A player's card may have taken the answer for itself since the last request.
void askToBeFriends(const CommonSocialData& player, std::function<void(std::int64_t)> answered)
{
	makeFriendCallback.set(friendSearchScene, std::move(answered));
	otherButtonsLieHere(); // the second click of two would open the card, or hear that it was done
	social().MakeFriend(player.FriendId);
}

void addFoundPlayer()
{
	if (win0503Data.searchPlayerInfo)
		askToBeFriends(*win0503Data.searchPlayerInfo, requestAnswered);
}

void addRecommended(int index, Button*)
{
	if (!CheckNetConnected(true))
		return;
	const CommonSocialData player = recommendedAt(index);
	win0503Data.asked.insert(player.FriendId);
	recommendations().reloadCell(index);
	askToBeFriends(player,
		[id = player.FriendId](std::int64_t code)
		{
			if (code == SEND_MAKE_SUCC || code == ERROR_MAKE_ALREADY)
				win0503Data.sent.insert(id);
			recommendations().reload();
			requestAnswered(code);
		});
}

void openCard(int index, Button*)
{
	showPlayerInfo(friendSearchScene.get(), recommendedAt(index), CardMode::ask_friend);
}

void showOwnId()
{
	friendSearchScene.setText("lblMyID", ownPlayerId());
}

// An invitation names the player, and only a server gives the number for that.
void invite()
{
	if (g_client.GetPlayerId() == 0)
	{
		CheckNetConnected(true);
		return;
	}
	const std::string id = std::to_string(g_client.GetPlayerId());
	cAppDataShareToSceneSession(text(text_game_name),
		text(text_invitation) + id + text(text_after_invitation), R"({"ver":"1","id":")" + id + R"("})",
		invitation_thumbnail, to_one_contact);
}

void copyInvitation(const Value::List& arguments)
{
	setClipboardText(firstOf(arguments).text());
	showTip(text_invitation_copied);
}

void closeFriendSearch()
{
	friendSearchScene.remove();
}

// Currently unused. With the usual closing animation.
[[maybe_unused]] void closeFriendSearchSlowly()
{
	friendSearchScene.close();
}
}

void win0503_init(Node* parent)
{
	friendSearchScene.open("Gui05.3", {.parent = parent, .onClose = closeFriendSearch});
	if (!friendSearchScene)
		return;
	win0503Data = {};
	showTab(recommended_tab);
	showFoundPlayer();
	showRecommendations();
	showOwnId();
	followData(friendSearchScene, showOwnId);
	searchPlayerCallback.set(friendSearchScene, searchAnswered);
	recommandFriendCallback.set(friendSearchScene, recommendationsCame);
}

void loadFriendSearch()
{
	win0503Data = {};
	declareVar("XCmenuhomepageSelector05_03", addRecommended);
	declareVar("XCMemujiahaoyouGui054", openCard);
	declareVar("XCmenuhomepageSelector05_15", closeFriendSearch);
	declareVar("XCmenuhomepageSelector05_16", openRecommendations);
	declareVar("XCmenuhomepageSelector05_17", [] { showTab(search_tab); });
	declareVar("XCmenuhomepageSelector05_18", showNotOpenYet);
	declareVar("XCmenuhomepageSelector05_19", search);
	declareVar("XCmenuhomepageSelector05_20", invite);
	declareVar("XCmenuhomepageSelector05_21", addFoundPlayer);
	declareVar("XCmenuhomepageSelector05_22", askForRecommendations);
	declareVar("XCmenuhomepageSelector05_23", [] {}); // who is near by: on the tab that is not open yet
	declareVar("OnInvitationToPassOn", copyInvitation);
}
