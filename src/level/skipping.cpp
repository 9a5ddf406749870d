#include "level/skipping.h"

#include "board/attempt.h"
#include "engine/scene/list_view.h"
#include "level/result_screen.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/level.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/level_names.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/level_rows.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr std::int64_t pack_on_offer = 5; // skips

constexpr int text_skips_left = 403;
constexpr int text_first_is_free = 404;
constexpr int text_skip_this_level = 3642;
constexpr int text_last_level = 3645;
constexpr int text_passed_before = 3646;

Popup skip_view;
Popup pack_view;

void showSkipsLeft(std::int64_t left)
{
	skip_view.setText("skips_left", textWith(text_skips_left, {left}));
}

void showSkips()
{
	const CooldownRecord* skips = g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_JUMP_MAP);
	skip_view.show("first_skip", !skips);
	skip_view.show("paid_skip", skips);
	if (skips)
		showSkipsLeft(skips->Flag1);
	else
		skip_view.setText("skips_left", text(text_first_is_free));
}

// Unless it stands over a result, this view has taken the place of the panel before the level.
void closeSkipView()
{
	skip_view.close(isResultShown() ? nullptr : goOnWithoutLevelPanel);
}

void showJumpMapView()
{
	skip_view.open("Gui19", {.parent = pveCheckViewTable.gameLayer.get(), .onClose = closeSkipView});
	if (!skip_view)
		return;
	gui17_Table.moduleLayer = skip_view.layer();
	for (const char* words : {"first_skip/words", "paid_skip/words"})
		skip_view.setText(words, textWith(text_skip_this_level, {levelNumber(getFirstMaxMapID())}));
	const std::vector<ReachedLevelRecord> maplist = GetBasicInfo().GetJumpMapInfo();
	skip_view.show("none_skipped", maplist.empty());
	showLevelRows(*skip_view.member<ListView>("levels"), maplist);
	showSkips();
	followData(skip_view, showSkips);
}

// At the last level nobody answers, and the panel that the player came from stays as it is.
void askToSkip()
{
	if (!g_client.player || (isResultShown() && PGameData.wayPoint >= first_festival_level))
		return;
	pveCheckViewTable.failTimesTipView.close();
	auto& answer = pveCheckViewTable.jumpMapCallBack;
	answer.set(appLifetime(),
		[](int)
		{
			pveCheckViewTable.jumpMapCallBack.clear();
			gui27_Table.moduleLayer.close();
			showJumpMapView();
		});
	GetBasicInfo().JumpMap();
	if (!answer)
		return;
	answer.clear();
	showTip(text_last_level);
}

void sailOnFrom(int skipped_level)
{
	skip_view.close();
	closeResultScreen();
	if (gui27_Table.gameLayer)
		JumpNewGateWay();
	else
		goToNextLevel(skipped_level, getFirstMaxMapID() > skipped_level); // or a gate is in the way
}

void skipLevel()
{
	if (!skip_view || !g_client.player)
		return;
	pveCheckViewTable.jumpMapCallBack.set(
		skip_view, [level = getFirstMaxMapID()](int) { sailOnFrom(level); });
	if (GetBasicInfo().startJumper() == SkipAnswer::passed_before)
		showTip(text_passed_before);
}

void playSkippedLevel(int level, Button*)
{
	skip_view.close();
	closeResultScreen();
	if (Node* root = gui27_Table.gameLayer ? gui27_Table.gameLayer.get() : gui17_Table.gameLayer.get())
		popUpGateWayView(level, *root);
}

void buyPack()
{
	if (g_client.player)
		GetBasicInfo().startBuyJumpNum(pack_on_offer);
}
}

bool checkJumpMapButton(int level, Button& button)
{
	const ReachedLevelRecord* record = g_client.player ? g_client.player->mMapMgr.getUnit(level) : nullptr;
	const bool can_skip =
		level >= first_skippable_level && level == getFirstMaxMapID() && record && !isSkipped(*record);
	button.setEnabled(can_skip);
	return can_skip;
}

void buyJumpNumLayerInit()
{
	pack_view.open("Gui19.2", {.parent = skip_view.get()});
	if (!pack_view)
		return;
	showPurse(pack_view);
	pack_view.setText("count", "x" + std::to_string(pack_on_offer));
	pack_view.setNumber("price/amount", *priceOfSkips(pack_on_offer));
	pveCheckViewTable.buyJumpNumCallBack.set(pack_view,
		[](std::int64_t left)
		{
			showSkipsLeft(left);
			pack_view.close();
		});
}

void loadSkipping()
{
	skip_view = {};
	pack_view = {};
	declareVar("XCmenuhomepageSelector28_04", askToSkip);
	declareVar("XCmenuhomepageSelector19_01", closeSkipView);
	declareVar("XCmenuhomepageSelector19_05", closeSkipView);
	declarePurchase("XCmenuhomepageSelector19_02", skipLevel); // takes a skip, and the level is passed over
	declareVar("XCmenuhomepageSelector19_04", playSkippedLevel);
	declareVar("XCmenu192_01", [] { pack_view.close(); });
	declarePurchase("XCmenu192_03", buyPack);
}
