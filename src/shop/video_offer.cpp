#include "shop/video_offer.h"

#include "core/steps.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/ui/popup.h"

namespace
{
constexpr double gift_after = 1;

Popup offer;
bool gift_is_coming = false; // the ship is still there, but it has nothing more to offer

void handOverGift()
{
	gift_is_coming = false;
	unloadAdsShip();
}

void videoHasEnded()
{
	CloseNetWorking();
	gift_is_coming = true;
	after(gift_after, appLifetime(), handOverGift);
}

void watch()
{
	offer.close();
	ShowNetWorking(false, true); // the player looks at the video
	if (!playVideoAdStart(videoHasEnded, CloseNetWorking))
		CloseNetWorking();
}
}

void showVideoAdTip(Node* parent)
{
	if (!gift_is_coming)
		offer.open("Gui27.67", {.parent = parent});
}

void loadVideoOffer()
{
	gift_is_coming = false;
	declareVar("XCmenu27_671", [] { offer.close(); });
	declareVar("XCmenu27_672", watch);
}
