#include "rewards/rating.h"

#include "phone/phone.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/shop/rewards.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_thanks = 1338;
constexpr int text_rated_already = 1339;

Popup& prompt = gui27_Table.scoreUsTipNode;

void askNoMore()
{
	prompt.close();
	refreshRateButton();
	if (pveCheckViewTable.scoreUsNode)
		pveCheckViewTable.scoreUsNode->visible = false;
}

void thank()
{
	if (!g_client.player || !GetBasicInfo().getScoreusReward())
		return;
	showTip(text_thanks);
	if (gui27_Table.gameLayer)
		jumpanimation(middle_of_screen, 0, rating_gold, {});
	askNoMore();
}
}

void goRate(std::function<void()> back)
{
	if (GetBasicInfo().ratedThisVersion())
	{
		showTip(text_rated_already);
		return askNoMore();
	}
	goingAppStore = true;
	goStoreCallback.set(appLifetime(), std::move(back));
	cCallURLNoKill(storePageAddress());
}

void XCMenu27_04()
{
	goRate(thank);
}

void showScoreUsTip(Node* parent)
{
	prompt.open("Gui25.3", {.parent = parent});
	prompt.setText("gold", "+" + std::to_string(rating_gold));
}

void loadRating()
{
	goingAppStore = false;
	declareVar("XCMenu27_05", [] { showScoreUsTip(); });
	declareVar("XCmenu2503_01", [] { prompt.close(); });
	declareVar("XCmenu2503_02", XCMenu27_04);
}
