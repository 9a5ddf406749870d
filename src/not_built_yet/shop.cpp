#include "runtime/screens/shop.h"
#include "not_built_yet/closed_door.h"
#include "runtime/energy_wait.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

namespace
{
constexpr int text_no_gold = 1337;
constexpr int text_no_coins = 1388;
constexpr int text_no_energy = 2180;
}

// The reason stays, and `win07_init` follows it once there is a store: page 3 for gold, page 2 for coins.
void offerGold()
{
	showTip(text(text_no_gold), TipColor::grey);
}

void offerCoins()
{
	showTip(text(text_no_coins), TipColor::grey);
}

void win03_init()
{
	notBuiltYet("win03_init");
}

void win07_init(int)
{
	notBuiltYet("win07_init");
}

void StaminaUpAni() {}

void win17_11_close() {}

void win27_22_init(int)
{
	notBuiltYet("win27_22_init");
}

void win27_25_init(bool going_to_level)
{
	if (going_to_level)
		return showTip(text(text_no_energy) + energyWaitLine(), TipColor::grey);
	notBuiltYet("win27_25_init");
}
