#include "runtime/screens/shop.h"
#include "not_built_yet/closed_door.h"

void win03_init()
{
	notBuiltYet("win03_init");
}

void showItemBuyInGame(int)
{
	notBuiltYet("showItemBuyInGame");
}

void win07_init(int)
{
	notBuiltYet("win07_init");
}

void gui04_1Init() {}

void gui04_2Init() {}

void gui04_3Init() {}

void gui04_6Init() {}

void win27_22_init(int)
{
	notBuiltYet("win27_22_init");
}

void win27_25_init(bool)
{
	notBuiltYet("win27_25_init");
}

void joinVip2()
{
	notBuiltYet("joinVip2");
}

void gui21_1_Init()
{
	notBuiltYet("gui21_1_Init");
}
