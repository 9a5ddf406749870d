#include "runtime/names.h"

#include "runtime/modules.h"
#include "runtime/text/texts.h"

#include <gtest/gtest.h>

namespace
{
int calls = 0;

struct Names : testing::Test
{
	Names()
	{
		loadTexts();
		forgetNames();
		calls = 0;
		ScriptExecError = false;
	}
	~Names() override
	{
		forgetNames();
		ScriptExecError = false;
	}
};
}

TEST_F(Names, OnceTheGameHasStartedOnlyDeclaredNamesAreFound)
{
	EXPECT_FALSE(buttonHandler("Login02_04"));
	declareVar("Login02_04", [] { calls = 1; });
	declareVar("Login02_04", [](int tag, Button*) { calls = tag; });
	declareVar("doHit");
	disableUndeclaredVar();

	buttonHandler("Login02_04")(7, nullptr);
	EXPECT_EQ(calls, 7);
	EXPECT_FALSE(buttonHandler("doHit"));
	try
	{
		buttonHandler("Login02_05");
		FAIL() << "a name that nobody declared was found";
	}
	catch (const UndeclaredName& error)
	{
		EXPECT_EQ(error.what(), text(544) + "Login02_05  type=string");
	}
}

TEST_F(Names, AfterAFailingModuleAllLaterOnesStillRun)
{
	const Module modules[] = {
		{"first", [] { ++calls; }},
		{"broken", [] { throw std::runtime_error("no such table"); }},
		{"empty", nullptr},
		{"asks for nobody", [] { disableUndeclaredVar(), buttonHandler("nobody"); }},
		{"last", [] { ++calls; }},
	};
	runModules(modules);
	EXPECT_EQ(calls, 2);
	EXPECT_TRUE(ScriptExecError);
}
