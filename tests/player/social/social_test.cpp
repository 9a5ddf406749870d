// Other players: what the server tells about them, what is kept of it, and what is not asked twice.
#include "player/player_fixture.h"

struct SocialTest : PlayerTest
{
	SocialTest() { start(); }
};

TEST_F(SocialTest, MailThatWasTakenIsGone)
{
	mailMgr& mail = player().mMailMgr;
	for (const std::int64_t id : {11, 12, 13, 14})
		mail.addUnit({.UID = id, .type = MAIL_TYPE_STAMINA});
	EXPECT_EQ(getAllMailCount(), 4);
	serverAnswers(mail, "getAllMail", 0, Value::Record{{"1", 11}, {"2", 12}, {"money", 13}});
	EXPECT_EQ(mail.units.size(), 2u);
	serverAnswers(mail, "delAllMail", 0, Value::List{13});
	EXPECT_TRUE(mail.getUnit(13));
	serverAnswers(mail, "getOneMail", 400, Value::Record{{"mailID", 13}});
	EXPECT_FALSE(mail.getUnit(13));
	player().mCooldownMgr.AddCoolDownInfo(402, COOLDOWN_DAY, 1).second->Flag1 = 20; // no more energy today
	EXPECT_EQ(getAllMailCount(), 0);
}

TEST_F(SocialTest, ProfilesAreKeptInPages)
{
	weChatFriendMgr& profiles = player().mWeChatFriendMgr;
	for (std::int64_t id = 1; id <= 450; ++id)
		profiles.addAllWechatUnit({.FriendId = id, .nickname = "n" + std::to_string(id), .headmd5 = "x"});
	profiles.delAllWechatUnit(7);
	profiles.addAllWechatUnit({.FriendId = 1000, .headimgurl = "https://example.org/a.jpg", .headmd5 = "x"});
	EXPECT_TRUE(profiles.AllWechatCache[0].contains(1000));
	EXPECT_EQ(profiles.AllWechatCache[2].size(), 50u);
	profiles.UpdateToFile();
	ASSERT_TRUE(saveChangedUnits());

	ASSERT_TRUE(start());
	weChatFriendMgr& kept = player().mWeChatFriendMgr;
	ASSERT_EQ(kept.AllWechatCache.size(), 3u);
	for (std::int64_t id = 8; id <= 450; ++id)
		EXPECT_EQ(kept.getWeChatInfo(id).name, "n" + std::to_string(id));
	EXPECT_FALSE(kept.getAllWechatUnit(7));
	EXPECT_FALSE(kept.getAllWechatUnit(1000)); // its picture never came, so it is asked for again

	for (std::int64_t id = 1; id <= 450; ++id)
		kept.delAllWechatUnit(id);
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(start());
	weChatFriendMgr& emptied = player().mWeChatFriendMgr;
	ASSERT_EQ(emptied.AllWechatCache.size(), 3u);
	for (const auto& page : emptied.AllWechatCache)
		EXPECT_TRUE(page.empty());
}

TEST_F(SocialTest, AFriendWhoChangedIsAskedAboutAgain)
{
	player().mSocialMgr.addUnit({.FriendId = 5, .FriendName = "Dao", .WeChatMD5 = "new"});
	player().mSocialMgr.addUnit({.FriendId = 6});
	weChatFriendMgr& profiles = player().mWeChatFriendMgr;
	profiles.addAllWechatUnit({.FriendId = 5, .headmd5 = "old", .headfile = "5.jpg"});
	profiles.addAllWechatUnit({.FriendId = 6, .headmd5 = "old"});
	Packet own({"", 0, ""});
	profiles.updateSelfInfo(own);
	EXPECT_EQ(profiles.getWeChatInfo(5).name, "Dao");
	EXPECT_TRUE(profiles.getWeChatInfo(5).picture.empty());
	EXPECT_FALSE(profiles.getAllWechatUnit(6));

	Packet lies({1000000, 5, "Dao", "file:///etc/passwd", "new", 1}); // more players than it holds
	profiles.updateInfo(lies);
	EXPECT_EQ(profiles.getAllWechatUnit(5)->headmd5, "new");
}
