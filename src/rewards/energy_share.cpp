#include "rewards/energy_share.h"

#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "runtime/names.h"
#include "runtime/screens/shop.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sharing.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr float card_scale = 0.5f;

constexpr int text_energy_gained = 1383;

void energyHasCome()
{
	showTip(text_energy_gained);
	showFreeEnergy();
}

void shareHasEnded(std::int64_t code)
{
	showTip(code == share_succeeded ? text_shared : text_not_shared);
	if (code != share_succeeded || !g_client.player)
		return;
	getSSAwardCallback.set(appLifetime(), energyHasCome);
	GetBasicInfo().getSSAward();
	getSSAwardCallback.clear();
}

void shareForEnergy()
{
	const auto card = std::make_shared<Sprite>("ShareAndroid_01");
	card->position = middle_of_screen;
	card->scale = {card_scale, card_scale};
	startShare({.file = "StaminaShare.png", .card = card}, appLifetime(), shareHasEnded);
}
}

void loadEnergyShare()
{
	declareVar("XCMenu10_08", shareForEnergy);
}
