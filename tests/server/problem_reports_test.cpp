// A report on its way from the phone to the server's folder.
#include "core/files.h"
#include "phone/phone.h"
#include "player/storage/local_db.h"
#include "rules/protocol/web_form.h"
#include "server/problem_reports.h"
#include "server/server_fixture.h"

struct ProblemReportsTest : ServerTest
{
	// Whether it has arrived, as the phone tells it; nothing when the phone says nothing.
	std::optional<bool> upload(const std::string& address, const WebForm& report)
	{
		told.reset();
		PhoneSetup setup;
		setup.folder = folder;
		setup.answer = [this](std::string_view, const Value::List& answer) { told = answer.at(0).boolean(); };
		openPhone(setup);
		UploadReport(address, report);
		pass(1);
		return told;
	}

	std::optional<bool> told;
	WebForm problem{.texts = {{"type", "1"}, {"playerId", "7"}, {"detail", "[UUID=secret]   it froze"}}};
};

TEST_F(ProblemReportsTest, ItIsKeptWithThePlayersDataAndWithoutTheDevicesId)
{
	startGame();
	pass(3);
	problem.files = {{"local.data", LocalDB.wholeFile()}, {"../server.db", "gone"}};
	EXPECT_EQ(upload(UpLoadUrl, problem), true);
	EXPECT_EQ(readFile(folder / "reports/1/report.txt"), "A problem of player 7\n[UUID=...]   it froze\n");
	EXPECT_FALSE(std::filesystem::exists(folder / "reports/server.db"));

	DatabaseFile copy;
	std::vector<DatabaseRow> rows;
	ASSERT_TRUE(copy.open(folder / "reports/1/local.data"));
	EXPECT_TRUE(copy.query("SELECT count(*) AS n FROM " + tableOf(static_cast<int>(SYS_BASIC)), rows));
	EXPECT_NE(rows.at(0).at("n"), "0") << "what was saved a moment ago is in it";
}

TEST_F(ProblemReportsTest, ItNeverLeavesThisMachineAndAlwaysEnds)
{
	for (const std::string host : {"http://example.org:80", "http://127.0.0.1:80@example.org", "file://"})
		EXPECT_EQ(upload(host + std::string(UpLoadUrl), problem), false) << host;
	reachable(false);
	EXPECT_EQ(upload(UpLoadUrl, problem), false);
	EXPECT_FALSE(std::filesystem::exists(folder / "reports"));
}

TEST_F(ProblemReportsTest, OddRequestsAreRefused)
{
	const auto head = [](const std::string& length, const std::string& more = "")
	{
		return "POST " + std::string(UpLoadUrl) + " HTTP/1.1\r\nboundary=b\r\nContent-Length: " + length +
			more + "\r\n\r\n";
	};
	const std::pair<std::string, std::string> cases[] = {
		{"POST /elsewhere HTTP/1.1\r\n\r\n", "404"}, {"POST " + std::string(5000, 'x'), "400"},
		{head("-1"), "413"}, {head("7") + "--b\r\nxx", "400"}, {head("7") + "--b", ""}, // more is to come
		{head("7", "\r\norigin: null"), "403"},                                         // from a web page
	};
	for (const auto& [request, status] : cases)
		EXPECT_EQ(textBetween(answerReport(request, folder).value_or(""), " ", " "), status)
			<< request.substr(0, 90);
}
