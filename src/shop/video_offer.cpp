#include "shop/video_offer.h"

#include "core/steps.h"
#include "runtime/names.h"
#include "runtime/popup.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"

namespace
{
constexpr double gift_after = 1;

Popup offer;

void videoHasEnded()
{
	CloseNetWorking();
	after(gift_after, appLifetime(), unloadAdsShip);
}

void watch()
{
	offer.remove();
	ShowNetWorking();
	if (!playVideoAdStart(videoHasEnded, CloseNetWorking))
		CloseNetWorking();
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
