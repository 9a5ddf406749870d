// What the server's documents do to a game that starts, and what they can never do.
#include "core/disk_work.h"
#include "core/files.h"
#include "core/json.h"
#include "engine/scene/list_view.h"
#include "engine/scene/scenes.h"
#include "game_fixture.h"
#include "phone/browser.h"
#include "phone/updater.h"
#include "phone/web.h"
#include "player/news/server_config.h"
#include "player/news/time_windows.h"
#include "player/news/version_check.h"
#include "rules/calendar.h"
#include "rules/updates.h"
#include "runtime/screens/account.h"
#include "runtime/state/updates.h"

namespace
{
namespace fs = std::filesystem;

constexpr double until_login = 6;

struct NewsTest : WholeGameTest
{
	~NewsTest() override { browseWith({}); }

	void start(double then_wait = 1)
	{
		abandonGame();
		openGame({.data = folder, .server = "", .near_server = true});
		playQuickly(then_wait);
	}

	void serve(const std::string& file, const std::string& words) const
	{
		replaceFile(folder / "documents" / file, words);
	}

	void serveRecord(const std::string& fields) const
	{
		serve("version.json", R"({"newest": 101000000, "record": {)" + fields + "}}");
	}
};

TEST_F(NewsTest, ActivitiesComeRoundByTheDayOfTheMonth)
{
	struct Moment
	{
		int day, hour;
		bool limited, lucky_draw, festival, ranking;
	};
	for (const Moment& now : {Moment{1, 0, true, false, false, false}, {5, 23, true, false, false, false},
			 {6, 0, true, false, true, false}, {18, 23, true, false, true, false},
			 {19, 0, true, true, false, false}, {22, 0, false, true, false, true},
			 {28, 23, false, true, false, true}, {29, 0, false, false, false, false}})
	{
		SCOPED_TRACE(now.day);
		setWallTime(localTime(2026, 3, now.day, now.hour));
		start();
		EXPECT_EQ(checkActivityOpen(LIMIT_ACTIVITY_WEEKEND), now.limited);
		EXPECT_EQ(checkActivityOpen(LIMIT_ACTIVITY_DRAWGIFT), now.lucky_draw);
		EXPECT_EQ(checkActivityOpen(SPRING_FESTIVAL_ACTIVITY), now.festival);
		EXPECT_EQ(showLimitRank, now.ranking);
		EXPECT_EQ(limitActivityID, now.ranking ? LIMIT_ACTIVITY_WEEKEND : 0);
		EXPECT_EQ(showVersionOpenTitle, now.limited ? LIMIT_ACTIVITY_MAP["1001"]["title"].text() : "");
	}
}

TEST_F(NewsTest, WhatCameLastHoldsUntilTheServerAnswers)
{
	serveRecord(
		R"("checking": 0, "SwtichControl": 5, "gamelistURL": "/games", "activityURL": "/activities")");
	serve("games.json", R"({"ServerOpenAdsDownloadedGooglePlay": true, "AdvertisementGameList":
		[{"name": "a"}, {"name": "b", "idfaclick": true, "pro": 9}, {"name": "c"}]})");
	start();
	setNetworkConditions({.reachable = false});
	start();
	EXPECT_EQ(AdvertisementGameList, parseJson(R"([{"name": "a"}, {"name": "c"}])"));
	EXPECT_EQ(AdvertisementGameListIDAFAClick, parseJson(R"([{"name": "b"}])"));
	EXPECT_EQ(SwitchControlByServer, 5);
	EXPECT_TRUE(getIsOpenVideo() && showVersionOpen && isInCheck());

	setNetworkConditions({});
	playQuickly(30);
	EXPECT_FALSE(isInCheck());
}

TEST_F(NewsTest, OddDocumentsChangeNothingAndStopNothing)
{
	start();
	const Value activities = LIMIT_ACTIVITY_MAP;
	const std::string wrong_kinds = R"({"newest": 101000000, "record": {"versionWarn": 9, "warn": "3"},
		"AdvertisementGameList": [1], "LIMIT_ACTIVITY_MAP": {"1001": 7}})";
	const std::string huge =
		R"({"AdvertisementGameList": [], "words": ")" + std::string(100'000, 'a') + "\"}";
	const std::string deep = std::string(30'000, '[') + std::string(30'000, ']');
	for (const std::string& odd :
		{std::string(), std::string("{}"), std::string("\xff{"), wrong_kinds, huge, deep})
		for (const char* file : {"version.json", "games.json", "activities.json"})
		{
			SCOPED_TRACE(file + odd.substr(0, 30));
			serve(file, odd);
			start();
			EXPECT_EQ(LIMIT_ACTIVITY_MAP, activities);
			EXPECT_TRUE(getIsOpenVideo());
			EXPECT_EQ(g_currNetVersion, update_level::none);
			fs::remove(folder / "documents" / file);
		}
}

TEST_F(NewsTest, NoNameLeavesItsFolder)
{
	replaceFile(folder / "precious", "mine");
	serve("precious", "theirs");
	serve("precious.json", "theirs");
	serve("update/files.json", R"({"files": [{"name": "../precious", "size": 6}]})");
	for (const char* campaign : {"1", "2"}) // the second would delete the first one's picture
	{
		serveRecord(std::string(R"("versionWarn": 9, "downloadURL": "/update/", "checking": 0, "warn": 2,
			"urlPath": "/update/", "picture": "../precious", "icon": "missing.png", "versionCount": )") +
			campaign);
		start();
		EXPECT_FALSE(isInCheck());
		EXPECT_TRUE(checkUpdateData.fullpath.empty() && checkUpdateData.fullpathIcon.empty());
		EXPECT_EQ(g_currNetVersion, update_level::none);
		EXPECT_EQ(installedVersion(), first_version);
		EXPECT_EQ(readFile(folder / "precious"), "mine");
	}

	int refused = 0;
	const std::vector<std::string> addresses = {"/../server.db", "/trial/../../server.db", "//etc/passwd",
		"file:///etc/passwd", "/version HTTP/1.0\r\n", "http://127.0.0.1:x/version", ""};
	for (const std::string& address : addresses)
		askWeb({address}, [&refused](const WebAnswer& answer) { refused += !answer; });
	EXPECT_EQ(refused, 0);
	playQuickly(1);
	EXPECT_EQ(refused, std::ssize(addresses));
}

TEST_F(NewsTest, APictureThatNeverComesHoldsNothingUp)
{
	start();
	setNetworkConditions({.delay = 1000});
	std::optional<std::string> told;
	NativeAddWeChatHeadDownload(
		"/trial/river.jpg", "a.jpg", [&told](const std::string& name) { told = name; });
	playQuickly(11);
	EXPECT_EQ(told, "");
}

TEST_F(NewsTest, APictureIsReportedOnceItIsStoredAndNothingWaitsForTheDisk)
{
	start();
	const DiskThread disk;
	std::promise<bool> disk_goes_on;
	const DiskJob slow([&] { return disk_goes_on.get_future().get(); });
	std::optional<std::string> told;
	NativeAddWeChatHeadDownload(
		"/trial/river.jpg", "a.jpg", [&told](const std::string& name) { told = name; });
	playQuickly(1);
	EXPECT_EQ(told, std::nullopt);
	disk_goes_on.set_value(true);
	DiskJob([] { return true; }).wait();
	playQuickly(1);
	EXPECT_EQ(told, "a.jpg");
	EXPECT_TRUE(hasPicture("a.jpg"));
}

TEST_F(NewsTest, TheAnswerChoosesFolderAndUrgency)
{
	struct Answer
	{
		int sent, folder;
		const char* address;
		int level;
		const char* chosen;
	};
	start();
	for (const Answer& answer :
		{Answer{3, 12, "", 3, "/QOVA/update/v12/"}, {1, 13, "", 1, "/QOVA/update/v13/"},
			{7, 12, "", 2, "/QOVA/update_qz/v12/"}, {7, 12, "", 2, "/QOVA/update_qz/v12/"},
			{8, 4, "http://a/", 3, "http://a/v4/"}, {0, 5, "", 0, "/QOVA/update_qz/v5/"},
			{9, 0, "", 5, "/QOVA/update_qz/"}, {12, 0, "", 12, "/QOVA/update_qz/"}})
	{
		SerServerVersion(101'000'000, answer.sent, answer.folder, answer.address);
		EXPECT_EQ(g_currNetVersion, answer.level);
		EXPECT_EQ(UpDateUrl, answer.chosen);
	}
}

TEST_F(NewsTest, FilesAreLookedForOnceAMinute)
{
	start();
	std::vector<bool> found;
	for (const int seconds_later : {0, 30, 31})
	{
		setWallTime(wallTime() + seconds_later);
		downloadTotalBytes = 0;
		SerServerVersion(101'000'000, 3, 0, "/trial/update/");
		playQuickly(0.5);
		found.push_back(downloadTotalBytes > 0);
	}
	EXPECT_EQ(found, (std::vector{true, false, true}));
}

TEST_F(NewsTest, APromotedGameNeedsAPickAndAPicture)
{
	std::vector<std::string> opened;
	browseWith([&opened](const std::string& address) { opened.push_back(address); });
	serveRecord(R"("gamelistURL": "/trial/games")");
	const auto promote = [this](const std::string& game)
	{
		serve("trial/games.json", R"({"AdvertisementGameList": [{)" + game + "}]}");
		start(until_login);
		if (!popups().empty())
			press("other_game.look");
		return popups();
	};
	EXPECT_EQ(promote(R"("pic": "river.jpg", "pro": 100, "app_id_ios": 42)"), Layouts{"Login_17"});
	EXPECT_EQ(promote(R"("pic": "river.jpg", "pro": 100, "app_id_ios": "1/../x")"), Layouts{"Login_17"});
	EXPECT_EQ(promote(R"("pic": "river.jpg", "pro": 0)"), Layouts{});
	EXPECT_EQ(promote(R"("pic": "games.json", "pro": 100)"), Layouts{});
	EXPECT_EQ(opened, std::vector<std::string>{"https://apps.apple.com/app/id42"});
}

TEST_F(NewsTest, ABigAnnouncementIsScrolledToItsLastLine)
{
	std::string words = "<head>";
	while (words.size() < 64 * 1024 - 100)
		words += "another line about new levels\n";
	serve("trial/update/bigannouncement.txt.mtp", words + "the last line</head><end></end>");
	serveRecord(R"("versionWarn": 10, "warn": 3, "downloadURL": "/trial/update/")");
	start(until_login);
	auto* note = runningScene()->member<ListView>("note");
	ASSERT_TRUE(note);
	EXPECT_TRUE(reads("another line about new levels"));
	note->setOffset(note->maxOffset());
	EXPECT_TRUE(reads("the last line"));
}

TEST(BigAnnouncement, TellsWhatCameSinceThisVersion)
{
	const std::string sections = "<3>c</3><head>H</head><5>e</5><6>f</6><end>E</end><4>d";
	EXPECT_EQ(bigAnnouncementText(sections, 300'000'000, 600'000'000), "HfeE");
	EXPECT_EQ(bigAnnouncementText("</head>x<head>", 100'000'000, 200'000'000), "");
}
}
