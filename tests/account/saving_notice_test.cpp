// A player whose game cannot be saved is told so: long enough to read it, and once.
#include "game_fixture.h"

#include "core/files.h"
#include "player/player.h"
#include "player/storage/local_db.h"

using SavingNoticeTest = WholeGameTest;

TEST_F(SavingNoticeTest, ComesOnceWhenTheDiskRefuses)
{
	constexpr int cannot_save = 2861;
	startAndLogIn();
	EXPECT_FALSE(says(cannot_save));
	LocalDB.Exec("PRAGMA query_only = ON;");
	GetBasicInfo().WeXinAward();
	playQuickly(4);
	EXPECT_EQ(timesRead(text(cannot_save)), 1);
	playQuickly(3);
	EXPECT_FALSE(says(cannot_save));
}

TEST_F(SavingNoticeTest, ComesAlsoWhenTheSavedGameCannotBeOpened)
{
	constexpr int cannot_open = 2860;
	replaceFile(folder / "localdata/local.data", std::string(4096, 'x'));
	startWithoutServer();
	press("Login02_04");
	for (int looks = 0; looks < 40 && !says(cannot_open); ++looks)
		playQuickly(0.5);
	playQuickly(3);
	EXPECT_TRUE(says(cannot_open));
	playQuickly(5);
	EXPECT_FALSE(says(cannot_open));
}
