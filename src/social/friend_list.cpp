// All friends on one screen, the player on top. Here they get energy, one by one or all at once, and here
// they are ticked: to be taken off the list, or to be asked for help at a gate.
#include "social/friend_list.h"

#include "engine/scene/actions.h"
#include "engine/scene/list_view.h"
#include "engine/scene/touch.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "player/social/portrait.h"
#include "runtime/names.h"
#include "runtime/screens/social.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"
#include "social/friend_rows.h"

#include <algorithm>

namespace
{
constexpr float fade_in_seconds = 0.18f;
constexpr Point gift_mark_in_row{250, 90};
constexpr int gift_mark_depth = 100;
constexpr const char* medals[] = {"XCUI13_08", "XCUI13_09", "XCUI13_10"};

constexpr int text_gifts_a_day = 1232;
constexpr int text_gifts_sent = 1233;
constexpr int text_no_friends = 1236;
constexpr int text_all_had_one = 1237;
constexpr int text_sent_to_all = 1238;
constexpr int text_deleted = 1239;
constexpr int text_not_sent = 1344;

enum class win05Mode
{
	kFriend = 1,
	kDelete,
	kSelect
};

using Ids = std::vector<std::int64_t>;

struct FriendListData
{
	win05Mode mode = win05Mode::kFriend;
	std::function<void(const Ids&)> callback = {};
	std::vector<FriendRow> friends = {};
	bool deleting = false; // the server also tells when a friend has left of their own accord
};
FriendListData win05Data;
Popup friendScene;

ListView& list()
{
	return *friendScene.member<ListView>("lvPlayers");
}

FriendRow& rowAt(int index)
{
	return win05Data.friends.at(static_cast<std::size_t>(index));
}

bool isAlone()
{
	return win05Data.friends.size() <= 1;
}

bool isOneself(const FriendRow& one)
{
	return one.FriendId == g_client.GetPlayerId();
}

Ids idsOf(bool (*counts)(const FriendRow&))
{
	Ids ids;
	for (const FriendRow& one : win05Data.friends)
		if (counts(one))
			ids.push_back(one.FriendId);
	return ids;
}

Ids listedIds()
{
	return idsOf([](const FriendRow&) { return true; });
}

Ids selectedIds()
{
	return idsOf([](const FriendRow& one) { return one.IsSelected; });
}

// --- What it shows.

void showPlace(const Node& row, int place)
{
	const bool has_medal = place >= 1 && place <= std::ssize(medals);
	show(row, "intimate", place == 0);
	show(row, "medal", has_medal);
	show(row, "leaf", place > std::ssize(medals));
	setNumber(row, "place", place);
	if (has_medal)
		setPicture(row, "medal", medals[place - 1]);
}

void fillFriendRow(int index, Node& row)
{
	const FriendRow& one = rowAt(index);
	row.play(win05Data.mode == win05Mode::kFriend ? "Timeline1" : "Timeline2");
	showFriendFacts(row, one);
	showPlace(row, one.place);
	show(row, "mine", isOneself(one));
	show(row, "offers", !isOneself(one));
	show(row, "tick", one.IsSelected);

	const bool sent = hadGiftToday(one);
	show(row, "send", !sent);
	show(row, "sent", sent);
	for (const char* button : {"card", "send", "toggle"})
		memberOf(row, button)->tag = index;
}

void showSelectedCount()
{
	for (const char* label : {"to_delete", "to_ask"})
		friendScene.setNumber(label, std::ssize(selectedIds()));
}

// The list stays where it was scrolled to.
void reloadList()
{
	list().showRows(static_cast<int>(win05Data.friends.size()), fillFriendRow);
	otherButtonsLieHere(); // also below the list, where its mode has changed
	friendScene.show("pnlNoFriendsTip", isAlone());
	friendScene.show("delete", !isAlone());
	friendScene.member<Button>("send_to_all")->showGrey(isAlone());
	showSelectedCount();
}

void rebuildList()
{
	win05Data.friends = buildFriendRows();
	reloadList();
}

void applyFriendListMode()
{
	const win05Mode mode = win05Data.mode;
	friendScene->play(mode == win05Mode::kFriend ? "open" : mode == win05Mode::kDelete ? "open1" : "open2");
	reloadList();
}

void refreshSendCounter()
{
	const auto [left, cap] = getRemainStaminaSendCount();
	friendScene.setText("lblContent",
		text(text_gifts_a_day) + std::to_string(cap) + text(text_gifts_sent) + std::to_string(cap - left) +
			"/" + std::to_string(cap));
}

void playGiftMark(int index)
{
	const Node* cell = list().cellAt(index);
	if (!cell)
		return;
	Node& holder = *list().parent();
	const NodePtr mark = getLayoutNode("Gui05.5", cell->convertTo(holder, gift_mark_in_row));
	holder.addChild(mark, gift_mark_depth);
	mark->play("Timeline1");
	removeNodeWhenActionEnd(*mark, "Timeline1");
}

// --- What the server answers.

void giftAnswered(std::int64_t code, const Value& data)
{
	const Ids before = listedIds();
	win05Data.friends = buildFriendRows();
	const Ids now = listedIds();
	const auto index = static_cast<int>(std::find(now.begin(), now.end(), data[0].whole()) - now.begin());
	now == before ? list().reloadCell(index) : reloadList();
	otherButtonsLieHere(); // in place of "send", what opens the friend's card
	refreshSendCounter();
	if (code == 0)
		playGiftMark(index);
	else if (!sendPowerCallback3) // a player's card tells by itself how its gift has fared
		showTip(text_not_sent);
}

void giftsAnswered(std::int64_t code, const Value&)
{
	showTip(code == 0 ? text_sent_to_all : text_not_sent);
	rebuildList();
	refreshSendCounter();
}

void deletionAnswered(std::int64_t code)
{
	if (std::exchange(win05Data.deleting, false) && code == 0)
		showTip(text_deleted);
	rebuildList();
}

void showOwnId()
{
	friendScene.setText("lblMyID", text(text_player_id) + ownPlayerId());
}

// A yes may come while the list is open, or a new day of gifts. Ticks that are being made stay.
void keepUpToDate()
{
	const Ids ticked = selectedIds();
	win05Data.friends = buildFriendRows();
	for (FriendRow& one : win05Data.friends)
		one.IsSelected = std::ranges::count(ticked, one.FriendId) > 0;
	reloadList();
	refreshSendCounter();
	showOwnId();
}

// --- Its buttons.

void sendGift(int index, Button*)
{
	if (getRemainStaminaSendCount().left <= 0)
		return showTip(text_all_sent);
	g_client.player->mSocialMgr.SendPower(rowAt(index).FriendId);
}

void sendGiftsToMany()
{
	if (isAlone())
		return showTip(text_no_friends);
	const std::int64_t left = getRemainStaminaSendCount().left;
	if (left <= 0)
		return showTip(text_all_sent);
	const Ids drawn = drawFriendsForGifts(left);
	if (drawn.empty())
		return showTip(text_all_had_one);
	g_client.player->mSocialMgr.SendAllPower(drawn);
}

void toggle(int index, Button*)
{
	rowAt(index).IsSelected = !rowAt(index).IsSelected;
	list().reloadCell(index);
	showSelectedCount();
}

void deleteSelected()
{
	const Ids selected = selectedIds();
	if (!CheckNetConnected(true) || selected.empty())
		return;
	win05Data.deleting = true;
	g_client.player->mSocialMgr.DelFriends(selected);
}

void changeMode(win05Mode mode)
{
	if (std::exchange(win05Data.mode, mode) != mode)
		applyFriendListMode();
}

void openOwnCard()
{
	showPlayerInfo(friendScene.get(), getMyCommonSocialData(), CardMode::own);
}

void openCard(int index, Button*)
{
	if (isOneself(rowAt(index)))
		return openOwnCard();
	showPlayerInfo(friendScene.get(), rowAt(index), CardMode::send_energy);
}

void closeWith(const Ids& chosen)
{
	if (const auto callback = std::exchange(win05Data.callback, nullptr))
		callback(chosen);
	friendScene.remove();
}

// Without a link the list stays, with its ticks.
void askSelected()
{
	if (const Ids selected = selectedIds(); selected.empty() || CheckNetConnected(true))
		closeWith(selected);
}
}

void win05_init(FriendList purpose, std::function<void(const Ids&)> chosen)
{
	friendScene.open("Gui05", {.opening = "", .onClose = [] { friendScene.remove(); }});
	if (!friendScene)
		return;
	win05Data = {.mode = purpose == FriendList::choose ? win05Mode::kSelect : win05Mode::kFriend,
		.callback = std::move(chosen),
		.friends = buildFriendRows()};
	applyFriendListMode();
	refreshSendCounter();
	showOwnId();
	sendPowerCallback.set(friendScene, giftAnswered);
	sendAllPowerCallback.set(friendScene, giftsAnswered);
	deleteFriendCallback.set(friendScene, deletionAnswered);

	friendScene->opacity = 0;
	friendScene->run(easeOut(fadeTo(fade_in_seconds, 1)));
	followData(friendScene, keepUpToDate);
}

void loadFriendList()
{
	win05Data = {};
	declareVar("XCmenuhomepageSelector05_01", sendGift);
	declareVar("XCmenuhomepageSelector05_02", toggle);
	declareVar("XCMemuGui0500", openCard);
	declareVar("XCmenu05_121", openOwnCard);
	declareVar("XCmenuhomepageSelector05_10", [] { closeWith({}); });
	declareVar("XCmenuhomepageSelector05_11", [] { win0503_init(friendScene.get()); });
	declareVar("XCmenuhomepageSelector05_12", [] { changeMode(win05Mode::kDelete); });
	declareVar("XCmenuhomepageSelector05_13", deleteSelected);
	declareVar("XCmenuhomepageSelector05_14", [] { changeMode(win05Mode::kFriend); });
	declareVar("XCmenuhomepageSelector05_88", sendGiftsToMany);
	declareVar("XCmenuhomepageSelector05_121", askSelected);
}
