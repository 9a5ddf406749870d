// What the phone's side reports reaches whoever waits for it.
#include "account/phone_reports.h"
#include "account/sign_in.h"
#include "engine/settings.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/state/tables.h"
#include "server/server_fixture.h"

struct PhoneReportsTest : ServerTest
{
	PhoneReportsTest()
	{
		PhoneSetup setup;
		setup.folder = folder;
		setup.answer = callEntryPoint;
		openPhone(setup);
		loadPhoneReports();
	}
	~PhoneReportsTest() override { pveCheckViewTable = {}; }
};

TEST_F(PhoneReportsTest, AShareIsToldToTheResultScreenThenToTheActivity)
{
	callEntryPoint("OnShareCallback", {0}); // nobody waits
	std::string told;
	Lifetime listening;
	pveCheckViewTable.shareWeiXinCallBack.set(
		listening, [&told](std::int64_t code) { told += "result " + std::to_string(code); });
	ActiveShareCallback.set(
		listening, [&told](std::int64_t code) { told += ", activity " + std::to_string(code); });
	callEntryPoint("OnShareCallback", {1});
	EXPECT_EQ(told, "result 1, activity 1");
	callEntryPoint("ShareToFacebookCallback", {0});
	EXPECT_EQ(told, "result 1, activity 1, activity 0");
}

TEST_F(PhoneReportsTest, OnlyAnAmountFromTheOfferWallIsPaid)
{
	start();
	const std::int64_t gold = basic().Gold;
	for (const int amount : {-1, 0, -50, 50})
		callEntryPoint("OfferWallRewardCallback", {Value(amount)});
	EXPECT_EQ(basic().Gold, gold + 50);
	EXPECT_EQ(player().mPacketCache.allPacketCount(), 1);
}
