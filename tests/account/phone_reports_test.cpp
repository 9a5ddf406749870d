// What the phone's side reports reaches whoever waits for it, and a paid purchase is told once.
#include "account/phone_reports.h"
#include "account/sign_in.h"
#include "engine/settings.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/payments.h"
#include "runtime/tables.h"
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

TEST_F(PhoneReportsTest, APaymentIsToldOnceHoweverOftenTheMapAsks)
{
	int successes = 0;
	const auto count = [&successes](const Value::List& result) { successes += result.at(0) == Value(0); };
	declareVar("TrueMoneyCallback", EntryPoint(count));
	requestTrueMoneyResult();
	payWithTrueMoney(2, 90);
	pass(0.1);
	forgetAllSteps(); // the game ends before the provider's answer
	EXPECT_EQ(successes, 0);
	requestTrueMoneyResult();
	requestTrueMoneyResult();
	pass(5);
	requestTrueMoneyResult();
	pass(5);
	EXPECT_EQ(successes, 1);
}
