#include "cards/equipment.h"

#include "cards/growth.h"
#include "engine/settings.h"
#include "player/player.h"
#include "rules/define.h"
#include "rules/equipment.h"
#include "rules/lessons.h"
#include "runtime/formats.h"
#include "runtime/names.h"
#include "runtime/popup.h"
#include "runtime/scenes.h"
#include "runtime/screens/cards.h"
#include "runtime/screens/shop.h"
#include "runtime/texts.h"
#include "runtime/tips.h"

namespace
{
constexpr int kAll = 1; // the first filter; three for kinds and five for qualities follow
constexpr const char* guide_seen = "is10HaveGuided";

constexpr int text_filter_names = 1270; // in the order of the filters
constexpr int text_filter_tips = 1279;
constexpr int text_there_is_no = 1288;
constexpr int text_spend = 1290;
constexpr int text_coins_for_a_draw = 1291;
constexpr int text_gold_for_a_draw = 1292;
constexpr int text_no_sale = 1294;

Popup treasury;
Popup lyrFilter;
Popup pnlDraw;
Popup layoutGuider;
int filter = kAll;

void showShelves()
{
	treasury.setText("filter_name", text(text_filter_names + filter - kAll));
	treasury.setText("nothing", text(text_there_is_no) + text(text_filter_tips + filter - kAll));
}

// --- filters ---

void pushFiltersBack()
{
	lyrFilter.close([] { treasury.show("pull"); });
}

void pullFiltersOut()
{
	lyrFilter.open(
		"Gui10.6", {.onClose = pushFiltersBack, .touch = {.ended = [](const Touch&) { pushFiltersBack(); }}});
	treasury.show("pull", false);
	for (const NodePtr& choice : lyrFilter.member("choices")->children())
	{
		memberOf(*choice, "button")->tag = choice->tag;
		setText(*choice, "title", text(text_filter_names + choice->tag - kAll));
		show(*choice, "chosen", choice->tag == filter);
	}
}

void chooseFilter(int number, Button*)
{
	filter = number;
	showShelves();
	pushFiltersBack();
}

// --- drawing ---

void askToDraw(std::int64_t price, std::int64_t held, int page_of_prompt, int question)
{
	if (held < price)
		return win07_1_init(page_of_prompt);
	pnlDraw.open("Gui10.3");
	pnlDraw.setText("question", text(text_spend) + getCommaNumberString(price) + text(question));
}

void drawForCoins()
{
	askToDraw(ItemRandomCost.Money, GetBasicInfo().unit.Money, coin_page, text_coins_for_a_draw);
}

void drawForGold()
{
	askToDraw(ItemRandomCost.Gold, GetBasicInfo().unit.Gold, gold_page, text_gold_for_a_draw);
}

// --- the guide ---

void showGuide()
{
	layoutGuider.open("Gui08.4", {.parent = treasury.get(), .opening = "Timeline2"});
}

// Who has not won the first level yet has enough to learn.
bool IsInRookie2()
{
	return ENABLE_ROOKIE2 && GetBasicInfo().unit.RookieStep != MIN_MAPID;
}

void guideNewcomer()
{
	if (IsInRookie2() || settingTruth(guide_seen))
		return;
	setSetting(guide_seen, true);
	saveSettings();
	showGuide();
}

void win10_init(Node& scene)
{
	filter = kAll;
	treasury.open("Cards_equipment", {.parent = scene.children().front().get(), .backKey = false});
	treasury.setText("power/amount", getCommaNumberString(totalCP()));
	treasury.setText("coin_draw/amount", getCommaNumberString(ItemRandomCost.Money));
	treasury.setText("gold_draw/amount", getCommaNumberString(ItemRandomCost.Gold));
	showPurse(treasury);
	showShelves();
	guideNewcomer();
}
}

void showEquipment()
{
	switchScene("itemsScene", win10_init);
}

void loadEquipment()
{
	declareVar("XCmenuhomepageSelector10_09", drawForCoins);
	declareVar("XCmenuhomepageSelector10_02", drawForGold);
	declareVar("XCmenuhomepageSelector10_10", showNotOpenYet);
	declareVar("XCmenuhomepageSelector10_11", [] { pnlDraw.close(); });
	declareVar("XCmenuhomepageSelector10_15", pullFiltersOut);
	declareVar("XCmenuhomepageSelector10_16", pushFiltersBack);
	declareVar("XCmenuhomepageSelector10_17", chooseFilter);
	declareVar("XCmenuhomepageSelector10_30", [] { showTip(text_no_sale); });
	declareVar("XCmenuhomepageSelector08_05", showNotOpenYet); // the missions that give equipment
	declareVar("XCmenuhomepageSelector08_31", showGuide);
	declareVar("XCmenuhomepageSelector08_33", [] { layoutGuider.close(); });
}
