// A test fails when it makes the game ask for a layout, timeline, picture, sound or text that does not exist.
#include "core/log.h"
#include "engine/draw/pictures.h"
#include "engine/scene/layout.h"
#include "engine/scene/widgets.h"
#include "engine/sound.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include <cstdio>

namespace
{
void failOnWrongName(const std::string& line)
{
	if (line.starts_with(not_found_prefix))
		ADD_FAILURE() << line;
	else
		std::fprintf(stderr, "%s\n", line.c_str());
}

class ListensToEveryTest : public testing::EmptyTestEventListener
{
	void OnTestStart(const testing::TestInfo&) override { setLogListener(failOnWrongName); }
};

const bool listening = (testing::UnitTest::GetInstance()->listeners().Append(new ListensToEveryTest), true);
}

TEST(WrongNames, FailTheTestThatAsksForThem)
{
	setDebugLines(false);
	forgetAllPictures(); // a missing one is only reported once
	const NodePtr node = makeNode();
	EXPECT_NONFATAL_FAILURE(buildLayout("NoSuchLayout"), "layout NoSuchLayout");
	EXPECT_NONFATAL_FAILURE(node->play("NoSuchTimeline"), "timeline NoSuchTimeline");
	EXPECT_NONFATAL_FAILURE(std::make_shared<Sprite>("NoSuchPicture"), "picture NoSuchPicture");
	EXPECT_NONFATAL_FAILURE(playEffect("NoSuchSound.mp3"), "sound NoSuchSound");
	EXPECT_NONFATAL_FAILURE(playMusic("NoSuchMusic.mp3"), "sound NoSuchMusic");
	EXPECT_EQ(node->timelineLength("NoSuchTimeline"), 0); // one may ask whether it is there
}
