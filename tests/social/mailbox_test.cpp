// The mailbox in the whole game, with its server: what is offered, what is said, and who gets what.
#include "engine/settings.h"
#include "game_fixture.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/link/messages.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/cooldowns.h"
#include "rules/shop/items.h"
#include "runtime/screens/social.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "server/neighbours.h"
#include "server/post.h"

namespace
{
constexpr int text_taken = 1260, text_refused = 1262;

using Ids = std::vector<std::int64_t>;

std::vector<Button*> buttons(std::string_view name)
{
	std::vector<Button*> found = visibleButtons();
	std::erase_if(found, [&](const Button* button) { return button->handler_name != handlerOf(name); });
	return found;
}

void tap(std::string_view name, std::size_t which = 0, double then_wait = 0.5)
{
	const std::vector<Button*> found = buttons(name);
	ASSERT_TRUE(which < found.size() && canBePressed(*found[which])) << name;
	found[which]->tap();
	playQuickly(then_wait);
}

// Neighbours by their place, from 0.
Ids sendersOf(int type)
{
	Ids senders;
	for (const CommonMailData& mail : getAllMailsWithType({type}))
		senders.push_back(mail.sender - first_neighbour);
	return senders;
}

void happens(const std::function<void(PlayerData&)>& change)
{
	ownServer()->changeLastPlayer(change);
	playQuickly(0.5);
}

void post(int type, const Ids& senders)
{
	happens(
		[&](PlayerData& data)
		{
			for (const std::int64_t sender : senders)
				deliver(data, mailFrom(neighbour(first_neighbour + sender, wallSeconds()), type));
		});
}

void leaveToday(int counter, std::int64_t gifts)
{
	happens(
		[=](PlayerData& data)
		{
			data.cooldowns[counter] = newCooldown(counter, COOLDOWN_DAY, 1, 0, wallSeconds());
			data.cooldowns[counter].Flag1 = gifts_a_day - gifts;
		});
}

void openMailbox(int tab = 0)
{
	win06_init(tab);
	playQuickly(0.5);
}

std::vector<const Sprite*> picturesOf(std::string_view frame, const Node& within = *rootLayer())
{
	std::vector<const Sprite*> found;
	if (const auto* picture = dynamic_cast<const Sprite*>(&within);
		picture && picture->frame().starts_with(frame))
		found.push_back(picture);
	for (const NodePtr& child : within.children())
		std::ranges::copy(picturesOf(frame, *child), std::back_inserter(found));
	return found;
}

void postBooster()
{
	happens([](PlayerData& data)
		{ deliver(data, {.itemId = STAMINA_ITEM_5, .item_count = 1, .type = MAIL_TYPE_SYS}); });
}

std::size_t boostersThatFlyOnClosing()
{
	const std::string icon = itemInfo(STAMINA_ITEM_5)->Icon;
	const std::size_t before = picturesOf(icon).size();
	tap("mailbox.close", 0, 0.1);
	const std::size_t flying = picturesOf(icon).size() - before;
	playQuickly(6);
	return flying;
}

void setLink(bool reachable)
{
	NetworkConditions conditions;
	conditions.reachable = reachable;
	setNetworkConditions(conditions);
}
}

struct MailboxTest : WholeGameTest
{
	MailboxTest() { startAndLogIn(); }
};

TEST_F(MailboxTest, WhatTheServerRefusesIsNoSuccess)
{
	const struct
	{
		int type;
		const char* button;
		const char* operation;
		int success;
	} cases[] = {
		{MAIL_TYPE_STAMINA, "mailbox.accept", "getOneMail", text_taken},
		{MAIL_TYPE_STAMINA, "mailbox.accept_all", "getAllMail", text_taken},
		{MAIL_TYPE_FRIEND, "mailbox.accept", "getOneMail", 1259},
		{MAIL_TYPE_FRIEND, "mailbox.refuse", "delOneMail", text_refused},
		{MAIL_TYPE_FRIEND, "mailbox.refuse_all", "delAllMail", text_refused},
	};
	std::int64_t sender = 0;
	for (const auto& one : cases)
	{
		SCOPED_TRACE(one.operation);
		post(one.type, {sender++});
		openMailbox();
		ownServer()->refuseNext(one.operation, 9);
		tap(one.button);
		EXPECT_FALSE(says(one.success));
		EXPECT_EQ(buttons("mailbox.accept").size(), 1u);
		playQuickly(4);
		tap(one.button);
		EXPECT_TRUE(says(one.success));
		EXPECT_EQ(buttons("mailbox.accept").size(), 0u);
		tap("mailbox.close", 0, 4);
	}
}

TEST_F(MailboxTest, OnlyTodaysGiftsAreListedTakenAndCounted)
{
	leaveToday(COOL_EVENT_RECEIVE_STAMINA, 2);
	post(MAIL_TYPE_STAMINA, {0, 1, 2, 3});
	post(MAIL_TYPE_SYS, {4});
	post(MAIL_TYPE_FRIEND, {5});
	openMailbox(2);
	EXPECT_EQ(buttons("mailbox.accept").size(), 3u);
	tap("mailbox.accept_all");
	EXPECT_EQ(sendersOf(MAIL_TYPE_STAMINA), (Ids{2, 3}));
	EXPECT_EQ(buttons("mailbox.return_gift").size(), 2u);
	pressBackKey();
	EXPECT_EQ(settingNumber("IsMailTipbefore"), 1);
	EXPECT_FALSE(getOneMailCallback || sendPowerCallback2 || refuseOneMailCallback2);
}

TEST_F(MailboxTest, ReturningAllLooksAtAsManyRowsAsGiftsAreLeft)
{
	leaveToday(COOL_EVENT_SEND_STAMINA, 3);
	post(MAIL_TYPE_STAMINA, {0, 1, 2, 3});
	openMailbox();
	EXPECT_TRUE(buttons("mailbox.return_all").empty());
	for (const std::size_t row : {3u, 2u, 0u})
		tap("mailbox.accept", row);
	tap("mailbox.return_all");
	Ids returned;
	for (const std::int64_t sender : {0, 1, 2, 3})
		if (g_client.player->mCooldownMgr.GetCoolDownInfoByID(giftToStranger(first_neighbour + sender)))
			returned.push_back(sender);
	EXPECT_EQ(returned, (Ids{0, 2}));
	EXPECT_EQ(buttons("mailbox.return_gift").size(), 1u);
}

TEST_F(MailboxTest, NewMailLeavesTheGiftsOnTheScreenAsTheyAre)
{
	post(MAIL_TYPE_STAMINA, {0, 1});
	openMailbox();
	tap("mailbox.accept");
	post(MAIL_TYPE_STAMINA, {2});
	EXPECT_EQ(buttons("mailbox.accept").size(), 1u);
	tap("mailbox.accept");
	EXPECT_EQ(sendersOf(MAIL_TYPE_STAMINA), Ids{2});
	EXPECT_EQ(buttons("mailbox.return_gift").size(), 2u);
	tap("mailbox.gifts_tab");
	EXPECT_EQ(buttons("mailbox.accept").size(), 1u);
}

TEST_F(MailboxTest, TheLastAnswerWaitsForTheLinkAndKeepsItsMail)
{
	post(MAIL_TYPE_FRIEND, {0, 1, 2, 3});
	openMailbox();
	setLink(false);
	playQuickly(1);
	ASSERT_FALSE(CheckNetConnected());
	tap("mailbox.accept", 1, 25); // the reconnect tip takes all touches until it has gone
	tap("mailbox.refuse", 2, 0.2);
	g_client.player->mMailMgr.delUnit(getAllMailsWithType({MAIL_TYPE_FRIEND}).front().UID);
	refuseOneMailCallback2(0, {}); // the rows move up
	setLink(true);
	playQuickly(5);
	EXPECT_EQ(sendersOf(MAIL_TYPE_FRIEND), (Ids{0, 1, 3}));
	EXPECT_EQ(getFriendsNum(), 0u);
}

TEST_F(MailboxTest, TheSecondOfTwoClicksAnswersNoOtherRequest)
{
	post(MAIL_TYPE_FRIEND, {0, 1});
	auto& held = g_client.player->mMailMgr.units;
	const auto withdrawn = *held.begin();
	happens([&](PlayerData& data) { data.mails.erase(withdrawn.first); });
	held.insert(withdrawn); // the game has not heard of it yet
	openMailbox();
	for (int click = 0; click < 2; ++click)
		press("mailbox.accept", 0.25); // the first one is told, and the next row moves up
	EXPECT_EQ(sendersOf(MAIL_TYPE_FRIEND), Ids{1});
}

TEST_F(MailboxTest, AFullListOfFriendsTakesNoMore)
{
	happens(
		[](PlayerData& data)
		{
			for (std::int64_t id = first_neighbour + 1; data.friends.size() < most_friends; ++id)
				data.friends[id] = {.FriendId = id};
		});
	post(MAIL_TYPE_FRIEND, {0});
	openMailbox();
	tap("mailbox.accept");
	EXPECT_TRUE(says(74));
	EXPECT_EQ(sendersOf(MAIL_TYPE_FRIEND), Ids{0});
}

TEST_F(MailboxTest, OddNamesChangeOnlyTheirOwnLabel)
{
	happens(
		[](PlayerData& data)
		{
			std::int64_t sender = 7;
			for (const std::string& name :
				{std::string("\xff\xfe"), std::string(10'000, 'W'), std::string("<b>%s")})
				deliver(
					data, {.sender = sender++, .sender_name = name, .gold = 99, .type = MAIL_TYPE_STAMINA});
			deliver(
				data, {.sender_name = "a\nb\nc", .title = std::string(10'000, 'W'), .type = MAIL_TYPE_SYS});
		});
	openMailbox();
	EXPECT_NE(screenReport().dump().find("username7"), std::string::npos);
	EXPECT_EQ(std::ranges::count_if(
				  buttons("mailbox.accept"), [](const Button* one) { return canBePressed(*one); }),
		4);
}

TEST_F(MailboxTest, WhatALetterBroughtFliesInOnceAndOnlyForItsOwner)
{
	for (const char* button : {"mailbox.accept", "mailbox.accept_all"})
	{
		postBooster();
		openMailbox();
		tap(button);
		DISPATCH_NET(0, Value(RecvPacket.dataTab)); // the answer once more
		pressBackKey();
		openMailbox();
		EXPECT_EQ(boostersThatFlyOnClosing(), 1u) << button;
	}

	postBooster();
	openMailbox();
	tap("mailbox.accept");
	pressBackKey();
	++g_client.status.playerId;
	openMailbox();
	EXPECT_EQ(boostersThatFlyOnClosing(), 0u);
}

TEST_F(MailboxTest, AGiversPictureIsAsLargeAsAFace)
{
	std::int64_t pictured = first_neighbour;
	while (neighbour(pictured, wallSeconds()).shown.headimgurl.empty())
		++pictured;
	g_client.player->mWeChatFriendMgr.updateOthers({pictured});
	playQuickly(3);
	post(MAIL_TYPE_STAMINA, {pictured - first_neighbour});
	openMailbox();
	const auto pictures = picturesOf("file");
	ASSERT_EQ(pictures.size(), 1u);
	EXPECT_EQ(pictures.front()->size.width, Sprite("Head01").size.width);
}
