#include "runtime/screens/rewards.h"
#include "not_built_yet/closed_door.h"
#include "runtime/screens/world_map.h"

void playVideoAdStart(std::function<void()>)
{
	notBuiltYet("playVideoAdStart");
}

int cVideoAdIsAdPlayable()
{
	return 1;
}

void cVideoAdPlayAd() {}

void sendAdsInGameReward()
{
	notBuiltYet("sendAdsInGameReward");
}

void XCMenu10_02()
{
	notBuiltYet("XCMenu10_02");
}

void Login15_01()
{
	notBuiltYet("Login15_01");
}

void refreshDailyVideoLabel() {}

void XCMenu27_04()
{
	notBuiltYet("XCMenu27_04");
}
