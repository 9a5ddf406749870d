#include "shop/video_offer.h"

#include "core/steps.h"
#include "runtime/names.h"
#include "runtime/popup.h"
#include "runtime/screens/account.h"
#include "runtime/screens/events.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

namespace
{
constexpr double gift_after = 1;

constexpr int text_no_video = 1330;

Popup offer;

void videoHasEnded()
{
	CloseNetWorking();
	after(gift_after, appLifetime(),
		[]
		{
			sendAdsInGameReward();
			removeAdsShip();
		});
}

void watch()
{
	offer.remove();
	ShowNetWorking();
	videoAdFinished.set(appLifetime(), videoHasEnded);
	if (cVideoAdIsAdPlayable() == 0)
		return cVideoAdPlayAd();
	CloseNetWorking();
	showTip(text(text_no_video), TipColor::grey);
}
}

void showVideoAdTip(Node* parent)
{
	offer.open("Gui27.67", {.parent = parent, .backKey = false});
}

void loadVideoOffer()
{
	declareVar("XCmenu27_671", [] { offer.remove(); });
	declareVar("XCmenu27_672", watch);
}
