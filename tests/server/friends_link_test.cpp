// Friends and mail between the game and its server, with a second player at another connection, and with
// answers that are slow, refused, doubled or lost.
#include "server/both_sides.h"

#include "rules/cooldown_ids.h"
#include "rules/levels/gates.h"
#include "rules/protocol/login_check.h"
#include "rules/protocol/result_codes.h"
#include "server/event_standings.h"
#include "server/neighbours.h"

namespace
{
// Somebody else's game, as far as the server sees one.
class OtherGame
{
public:
	OtherGame()
	{
		const std::string device = "another phone";
		const std::int64_t check = loginCheckValue(device, settingText("loginCheckWord"));
		say("C_A_HandleClientLoginRequest", {LOGIN_TYPE_GUEST, device, check, 0, 0, 0, device, check});
		const Value welcome = reader_.next().value().values;
		account_ = welcome[3].whole();
		id = welcome[4].whole();
		say("C_G_HandleClientLoginGate", {welcome[2]});
		say("C_W_HandleClientLoginPlayer", {welcome[2], id, 0, "Ben", "ftp://nowhere", "x", 1});
	}
	~OtherGame() { ownServer()->disconnected(connection_); }

	void ask(SystemId system, std::string_view operation, const Value& what)
	{
		const Value frame = Value::List{static_cast<int>(system), cGetMessageCode(operation), 1, what};
		say("C_P_HandlePlayerInfoEventRequest", {id, false, frame});
	}

	std::int64_t id = 0;

private:
	void say(std::string_view message, Value::List values)
	{
		values.insert(values.begin(), cGetMessageCode(message));
		ownServer()->received(connection_, packFrame({Value::List{0, 0, account_}, std::move(values)}));
	}

	FrameReader reader_;
	std::int64_t account_ = 0;
	int connection_ = ownServer()->connected(
		{.send = [this](const std::string& bytes) { reader_.take(bytes); }, .close = [] {}});
};

constexpr std::int64_t aunt = first_neighbour, uncle = first_neighbour + 1, stranger = first_neighbour + 2;
constexpr std::int64_t gift = 21, request = 22, letter = 23;
}

struct FriendsLinkTest : BothSidesTest
{
	void startAmongFriends()
	{
		newPhone();
		setNetworkConditions({});
		startWith(
			[](PlayerData& data)
			{
				data.untouched = false;
				data.friends = {{aunt, {.FriendId = aunt}}, {uncle, {.FriendId = uncle}}};
				data.mails[gift] = {.UID = gift, .sender = aunt, .gold = 3, .type = MAIL_TYPE_STAMINA};
				data.mails[request] = {.UID = request, .sender = stranger, .type = MAIL_TYPE_FRIEND};
				data.mails[letter] = {.UID = letter, .money = 500, .type = MAIL_TYPE_SYS};
			});
	}
	socialMgr& social() { return player().mSocialMgr; }
	mailMgr& mail() { return player().mMailMgr; }

	static std::string listed(const Records<FriendRecord>& friends, const Records<MailRecord>& mails)
	{
		std::string all;
		for (const auto& [id, one] : friends)
			all += joinedText("\nfriend", id, one.PeachTime, one.Intimate);
		for (const auto& [id, one] : mails)
			all += joinedText("\nmail", id);
		return all;
	}
	std::string shown() { return listed(social().units, mail().units); }

	// Every code that a screen is told, and the last message that brought one.
	void listen()
	{
		codes.clear();
		const auto hear = [this](std::int64_t code, const auto&...)
		{
			codes.push_back(code);
			heard = RecvPacket.dataTab;
		};
		const auto into = [&](auto&... slots) { (slots.set(screen, hear), ...); };
		into(searchPlayerCallback, makeFriendCallback, deleteFriendCallback, sendPowerCallback,
			sendAllPowerCallback, recommandFriendCallback, getFriendListCallback,
			GetGlobleTopMapPlayerCallback, getOneMailCallback, getAllMailCallback, refuseOneMailCallback,
			refuseAllMailCallback);
	}

	Lifetime screen;
	std::vector<std::int64_t> codes;
	Value heard;
};

TEST_F(FriendsLinkTest, WhateverBecomesOfAnAnswerBothSidesAgree)
{
	const struct
	{
		const char* name;
		std::int64_t success;
		std::function<void()> ask;
	} operations[] = {
		{"queryPlayer", ERROR_QUERY_SUCC, [this] { social().QueryPlayer(stranger); }},
		{"recommandFriend", 0, [this] { social().RecommandFriend(); }},
		{"getList", 0, [this] { social().RequestGetFriendList(); }},
		{"getGlobleTopMapPlayer", 0, [this] { social().RequestGetTopmapPlayer(); }},
		{"makeFriend", SEND_MAKE_SUCC, [this] { social().MakeFriend(stranger + 1); }},
		{"delFriend", 0, [this] { social().DelFriend(aunt); }},
		{"delFriends", 0, [this] { social().DelFriends({aunt, uncle}); }},
		{"sendPower", 0, [this] { social().SendPower(uncle); }},
		{"sendAllPower", 0, [this] { social().SendAllPower({aunt, uncle}); }},
		{"getOneMail", 0, [this] { mail().getOneMail(gift); }},
		{"getOneMail", 0, [this] { mail().getOneMail(request); }},
		{"getAllMail", 0, [this] { mail().getAllMail({MAIL_TYPE_STAMINA, MAIL_TYPE_SYS}); }},
		{"delOneMail", 0, [this] { mail().delOneMail(request); }},
		{"delAllMail", all_mail_refused, [this] { mail().delAllMail({MAIL_TYPE_FRIEND}); }},
	};
	const auto expectAgreement = [this]
	{
		EXPECT_EQ(shown(), listed(kept().friends, kept().mails));
		expectBothSidesAgree();
	};
	for (const auto& operation : operations)
	{
		SCOPED_TRACE(operation.name);
		startAmongFriends();
		listen();
		const std::string before = shown();
		ownServer()->refuseNext(operation.name, ERROR_INDEX);
		operation.ask();
		pass(1);
		EXPECT_EQ(shown(), before) << "refused";

		setNetworkConditions({.delay = 3});
		operation.ask();
		pass(7);
		EXPECT_EQ(codes, (std::vector<std::int64_t>{ERROR_INDEX, operation.success})) << "slow";
		DISPATCH_NET(0, Value(heard));
		pass(60);
		expectAgreement(); // doubled

		startAmongFriends();
		listen();
		setNetworkConditions({.delay = 1});
		operation.ask();
		pass(1.5);
		EXPECT_TRUE(codes.empty()) << "the answer is on its way";
		cutConnections();
		setNetworkConditions({});
		pass(1);
		CheckNetConnected(true);
		pass(60);
		expectAgreement(); // lost
	}
}

TEST_F(FriendsLinkTest, AnAnswerNamesItsOwnMailAndADoubleTapGivesOnce)
{
	startAmongFriends();
	std::vector<std::pair<std::int64_t, std::int64_t>> answers;
	getOneMailCallback.set(screen, [&](std::int64_t code, MailBefore taken, const Value&)
		{ answers.emplace_back(code, taken ? taken->UID : 0); });
	const BasicRecord before = basic();
	for (const std::int64_t id : {letter, gift, gift, letter})
		mail().getOneMail(id);
	pass(1);
	EXPECT_EQ(answers, (decltype(answers){{0, letter}, {0, gift}, {ERROR_INDEX, 0}, {ERROR_INDEX, 0}}));
	EXPECT_EQ(basic().Stamina, before.Stamina + 1);
	EXPECT_EQ(basic().Money, before.Money + 500);
	EXPECT_EQ(getRemainStaminaReceiveCount().left, gifts_a_day - 1);
}

TEST_F(FriendsLinkTest, ARankingIsFiledUnderTheLevelThatWasAskedFor)
{
	startAmongFriends();
	std::map<std::int64_t, std::int64_t> best;
	getGlobleMapRank.set(
		screen, [&](std::int64_t level, const Value& rows) { best[level] = rows[0][1].whole(); });
	social().RequestGetGlobleMapRank(1002);
	cutConnections();
	pass(1);
	CheckNetConnected(true);
	pass(20);
	for (const std::int64_t level : {1005, 7, 1006})
		social().RequestGetGlobleMapRank(level);
	pass(1);
	DISPATCH_NET(0, Value(RecvPacket.dataTab));

	std::map<std::int64_t, std::int64_t> truth;
	for (const std::int64_t level : {1005, 1006})
		for (std::int64_t id = first_neighbour; isNeighbour(id); ++id)
			truth[level] = std::max(truth[level], neighbourScore(id, level, wallSeconds()));
	EXPECT_EQ(best, truth);
}

TEST_F(FriendsLinkTest, OnlyARankingThatCameIsShown)
{
	constexpr std::int64_t level = 1005, weekend = 10002;
	setWallTime(wallTime() + 21 * 86400); // the limited event has its winners
	pass(30);
	const struct
	{
		const char* name;
		void (socialMgr::*ask)(std::int64_t);
		std::int64_t about;
	} rankings[] = {
		{"getFriendMapRank", &socialMgr::RequestGetFriendMapRank, level},
		{"getGlobleMapRank", &socialMgr::RequestGetGlobleMapRank, level},
		{"getGlobleMapRankLimitActivity", &socialMgr::getGlobleMapRankLimitActivity, limited_event},
		{"getFriendActRank", &socialMgr::RequestGetFriendActRank, weekend},
		{"getFriendLastActRank", &socialMgr::RequestGetFriendLastActRank, weekend},
		{"getGlobleActRank", &socialMgr::RequestGetGlobleActRank, weekend},
		{"getGlobleLastActRank", &socialMgr::RequestGetGlobleLastActRank, weekend},
	};
	startAmongFriends();
	std::vector<Value> told;
	for (LevelRankAnswer* slot : {&getFriendMapRankCallback, &getGlobleMapRank})
		slot->set(screen,
			[&](std::int64_t filed_under, const Value& rows)
			{
				EXPECT_EQ(filed_under, +level);
				told.push_back(rows);
			});
	for (RankAnswer* slot : {&getGlobleMapRankLimitActivityCallback, &getFriendActRankCallback,
			 &getFriendLastActRankCallback, &getGlobleActRankCallback, &getGlobleLastActRankCallback})
		slot->set(screen, [&](const Value& rows) { told.push_back(rows); });

	for (const auto& ranking : rankings)
	{
		SCOPED_TRACE(ranking.name);
		told.clear();
		setNetworkConditions({.delay = 1});
		(social().*ranking.ask)(ranking.about + 1);
		pass(1.5);
		cutConnections();
		pass(1);
		CheckNetConnected(true);
		pass(20);
		EXPECT_TRUE(told.empty()) << "lost";

		ownServer()->refuseNext(ranking.name, no_such_ranking);
		(social().*ranking.ask)(ranking.about + 1);
		pass(3);
		EXPECT_TRUE(told.empty()) << "refused";

		setNetworkConditions({.delay = 3});
		(social().*ranking.ask)(ranking.about);
		pass(7);
		ASSERT_EQ(told.size(), 1u) << "slow";
		DISPATCH_NET(0, Value(RecvPacket.dataTab));
		EXPECT_EQ(told.back(), told.front()) << "doubled";
	}
}

TEST_F(FriendsLinkTest, AnInvitationMakesCloseFriendsOnlyWhenTheServerHasSaidSo)
{
	startAmongFriends();
	ownServer()->refuseNext("makeIntimate", cannot_be_intimate);
	social().MakeIntimate(aunt);
	pass(1);
	EXPECT_EQ(social().getUnit(aunt)->Intimate, 0) << "refused";

	setNetworkConditions({.delay = 3});
	social().MakeIntimate(aunt);
	pass(7);
	EXPECT_EQ(social().getUnit(aunt)->Intimate, 1) << "slow";

	setNetworkConditions({.delay = 1});
	pass(20);
	social().MakeIntimate(uncle);
	pass(1.5);
	cutConnections();
	EXPECT_EQ(social().getUnit(uncle)->Intimate, 0);
	pass(1);
	CheckNetConnected(true);
	pass(20);
	EXPECT_EQ(social().getUnit(uncle)->Intimate, 1) << "lost, and told over the next link";
}

TEST_F(FriendsLinkTest, WhatAnotherPlayerDoesIsToldAtOnceOrOverTheNextLink)
{
	startGame();
	pass(2);
	const std::int64_t me = g_client.GetPlayerId();
	int badge_refreshed = 0;
	mainSceneMailRefreshCallback.set(screen, [&] { ++badge_refreshed; });
	OtherGame ben;
	ben.ask(SYS_SOCIAL, "makeFriend", me);
	pass(1);
	EXPECT_EQ(badge_refreshed, 1);
	mail().getOneMail(getAllMailsWithType({MAIL_TYPE_FRIEND}).at(0).UID);
	pass(1);
	ASSERT_TRUE(social().getUnit(ben.id));
	EXPECT_EQ(social().getUnit(ben.id)->WeChatMD5, "") << "his picture is not on the web";

	reachable(false);
	pass(1);
	ben.ask(SYS_SOCIAL, "sendPower", me);
	ben.ask(SYS_SOCIAL, "delFriend", me);
	badge_refreshed = 0;
	reachable(true);
	CheckNetConnected(true);
	pass(30);
	EXPECT_GT(badge_refreshed, 0);
	EXPECT_EQ(getAllMailsWithType({MAIL_TYPE_STAMINA}).size(), 1u);
	EXPECT_EQ(getFriendsNum(), 0u);
}

TEST_F(FriendsLinkTest, AskingMoreFriendsKeepsThoseWhoHaveHelped)
{
	startAmongFriends();
	ownServer()->changeLastPlayer([](PlayerData& data) { data.basic.MaxMap = first_gate; });
	pass(1);
	for (const std::int64_t helper : {aunt, uncle})
	{
		const std::size_t helped = player().mBasicInfo.GetHelpUnlockPlayerInfo().players.size();
		player().mBasicInfo.UnlockMap(first_gate, GateKey::ask_friends, {helper});
		pass(1);
		EXPECT_EQ(player().mBasicInfo.GetHelpUnlockPlayerInfo().players.size(), helped);
		setWallTime(wallTime() + 3600);
		pass(10);
	}
	EXPECT_EQ(player().mBasicInfo.GetHelpUnlockPlayerInfo().players, (std::vector{aunt, uncle}));
}

TEST_F(FriendsLinkTest, TheOwnPictureIsAskedForAgainAfterALostAnswer)
{
	const std::string address = "ann.jpg";
	startAmongFriends();
	ownServer()->changeLastPlayer([&](PlayerData& data) { data.shown = {0, "Ann", address, "digest"}; });
	weChatFriendMgr& profiles = player().mWeChatFriendMgr;
	profiles.addAllWechatUnit({.FriendId = g_client.GetPlayerId(), .headmd5 = "digest"});
	profiles.updateList();
	pass(1);
	EXPECT_EQ(profiles.getAllWechatUnit(g_client.GetPlayerId())->headimgurl, address);
}
