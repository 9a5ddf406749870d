#include "board/layers.h"
#include "board/obstacles/cage.h"
#include "board/obstacles/jumper.h"
#include "board/obstacles/wind_bag.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include <utility>

TEST(LayerInfo, KeepsItsRecordAndFailsTheTestThatAsksForAnotherKinds)
{
	pbufferData layers;
	Cage settings;
	settings.reScureIndex = 2;
	const LayerPtr cage = layers.insert(11, pTYPE_Element_ReScure, settings);
	EXPECT_NONFATAL_FAILURE(cage->info.of<WindBag>().windIndex = 1, "WindBag");
	EXPECT_NONFATAL_FAILURE(
		EXPECT_EQ(std::as_const(cage->info).of<WindBag>().windIndex, 0), "WindBag"); // not what was written
	EXPECT_EQ(cage->info.of<Cage>().reScureIndex, 2);

	const LayerPtr jumper = layers.insert(12, pTYPE_JUMP_MONSTER2); // by its code alone
	EXPECT_NONFATAL_FAILURE(jumper->info.of<Cage>(), "Cage");
	hitSplittingJumper(*jumper);
	EXPECT_TRUE(jumper->info.of<SplittingJumper>().isSeparate);
}
