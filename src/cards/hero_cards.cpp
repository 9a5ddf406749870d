#include "cards/hero_cards.h"

#include "cards/carousel.h"
#include "cards/growth.h"
#include "cards/screen_parts.h"
#include "cards/trial.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "player/player.h"
#include "runtime/screens/cards.h"
#include "runtime/state/map_table.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/resting.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/tips.h"

#include <algorithm>
#include <utility>

namespace
{
// On the level bars.
constexpr float bar_start = 92;
constexpr float bar_step = 10;
constexpr float skill_bar_height = 129;
constexpr float health_bar_height = 182;
constexpr Point skill_burst{82, 121};
constexpr Point health_burst{82, 172};

constexpr int text_health = 1267;
constexpr int text_raise = 1268;
constexpr int text_question = 1269;
constexpr int text_qualities = 2720; // and the four after it
constexpr int text_new_leader = 2782;
constexpr int text_not_bought = 4313;

struct HeroData
{
	std::vector<CommonCardData> cards; // in the order of the collection
	bool levels_shown = false;         // in place of the overview
	Trait raising = Trait::skill;
	std::int64_t raising_from = 0; // the level whose prices the confirmation names
	bool isFirstShowHand = true;   // as the screen opens, a hand points at the leader
};
HeroData win09Data;

Popup heroes;
Popup confirmation;
Popup welcome;
Carousel carousel;

const CommonCardData& cardAt(int slot)
{
	return win09Data.cards.at(static_cast<std::size_t>(slot - 1));
}

const CommonCardData& centred()
{
	return cardAt(carousel.slot());
}

int lastSlot()
{
	return static_cast<int>(win09Data.cards.size());
}

void readCards()
{
	const std::vector<CommonCardData> owned = getAllCardsWithCondictionFunc();
	win09Data.cards.clear();
	for (const std::int64_t id : CardIDs)
	{
		if (const auto own = std::ranges::find(owned, id, &CommonCardData::DataId); own != owned.end())
			win09Data.cards.push_back(*own);
		else if (const auto card = getBaseCardDataWithDataId(id))
			win09Data.cards.push_back(*card);
	}
}

// --- what is shown ---

std::string heroLevelText(std::int64_t level)
{
	return levelText(centred().UId == 0 ? 0 : level);
}

void showPlaceInRow()
{
	for (const NodePtr& mark : heroes.member("marks")->children())
		mark->visible = mark->tag == carousel.slot();
	for (const char* arrow : {"btnLeft", "btnLeft2"})
		heroes.enable(arrow, carousel.slot() > 1);
	for (const char* arrow : {"btnRight", "btnRight2"})
		heroes.enable(arrow, carousel.slot() < lastSlot());
}

void showOverview(const CommonCardData& card, const SkillData& skill)
{
	heroes.setText("hero_name", card.Name);
	heroes.setText("hero_quality",
		text(text_qualities + static_cast<int>(std::clamp<std::int64_t>(card.Quality, 0, 4))));
	heroes.setPicture("skill_icon", getSkillSpriteFrame(skill.Icon));
	heroes.setText("skill_name", skill.Name);
	heroes.setText("skill_note", skill.Note);
	heroes.setText("skill_level", heroLevelText(card.StuntLv));
	heroes.setText("health_level", heroLevelText(card.HPMaxLv));

	const bool has_passive = card.PassiveSkillId != 0;
	heroes.setText("hero_note", has_passive ? "" : card.CardNote);
	heroes.show("passive", has_passive);
	heroes.setText("passive_stat", passiveStatOf(card));
	heroes.setPicture(
		"passive_icon", getSkillSpriteFrame(getSkillCommonDataWithDataID(card.PassiveSkillId).Icon));
}

void showGrowth(const std::string& row, const Growth& growth)
{
	heroes.setText(row + "/level", heroLevelText(growth.level));
	heroes.setText(row + "/change", growth.change);
	heroes.setPercent(row + "/bar", 100.0f * static_cast<float>(growth.level) / CardMaxLevel);
	heroes.setText(row + "/amount", growth.complete ? "" : getCommaNumberString(growth.coins));
	heroes.show(row + "/currency", !growth.complete);
	heroes.show(row + "/complete", growth.complete);
	heroes.enable(row + "/button", !growth.complete);
}

void showOwnership(const CommonCardData& card)
{
	const bool owned = card.UId != 0;
	heroes.show("mnuGoLevelUp", owned);
	heroes.show("pnlHaveCardGo", owned && !card.IsInArmy);
	heroes.show("pnlHaveCardStart", owned && card.IsInArmy);
	heroes.show("pnlHaveNoCard", !owned);
	showPrice(heroes, "buy", priceOfCard(carousel.slot()));
}

void showTrialTime()
{
	const auto left = static_cast<int>(tryPlaySecondsLeft(carousel.slot()));
	heroes.show("trial_clock", left > 0);
	heroes.setText("trial_time", left > 0 ? getTimeFromSeconed(left) : "");
}

void refresh()
{
	const CommonCardData& card = centred();
	const SkillData skill = getSkillCommonDataWithDataID(card.ActiveSkillId);
	showStrength(heroes);
	carousel.showCards(win09Data.cards);
	if (card.IsInArmy && std::exchange(win09Data.isFirstShowHand, false))
		carousel.pointAtMiddle();
	showPlaceInRow();
	showOverview(card, skill);
	heroes.setPicture("skill_growth/icon", getSkillSpriteFrame(skill.Icon));
	heroes.setText("skill_growth/title", skill.Name);
	showGrowth("skill_growth", growthOf(card, Trait::skill));
	showGrowth("health_growth", growthOf(card, Trait::health));
	showOwnership(card);
	showTrialTime();
}

// A question about a level that the hero no longer has would name the wrong price.
void cardsHaveChanged()
{
	readCards();
	refresh();
	if (growthOf(centred(), win09Data.raising).level != win09Data.raising_from)
		confirmation.close();
}

void turn(int step)
{
	const int slot = std::clamp(carousel.slot() + step, 1, lastSlot());
	carousel.glideTo(slot, *heroes);
	if (cardAt(slot).UId == 0 && std::exchange(win09Data.levels_shown, false))
		heroes->play("TimelineQH2");
}

// --- growing ---

void showLevels()
{
	if (!std::exchange(win09Data.levels_shown, true))
		heroes->play("TimelineQH1");
}

void askToRaise(Trait trait)
{
	const Growth growth = growthOf(centred(), trait);
	const SkillData skill = getSkillCommonDataWithDataID(centred().ActiveSkillId);
	const bool of_skill = trait == Trait::skill;
	win09Data.raising = trait;
	win09Data.raising_from = growth.level;
	confirmation.open("Cards_level_up");
	confirmation.setText(
		"question", text(text_raise) + (of_skill ? skill.Name : text(text_health)) + text(text_question));
	confirmation.setPicture("icon", of_skill ? getSkillSpriteFrame(skill.Icon) : "Cards_health");
	confirmation.setText("coins/amount", getCommaNumberString(growth.coins));
	confirmation.setText("gold/amount", getCommaNumberString(growth.gold));
}

void closeConfirmation()
{
	confirmation.close();
}

void raiseFor(cardMgr::Payment payment)
{
	const Growth growth = growthOf(centred(), win09Data.raising);
	const bool in_gold = payment == cardMgr::gold;
	if (!affords({in_gold, in_gold ? growth.gold : growth.coins}))
		return;
	cardMgr& collection = GetCardMgr();
	const std::int64_t card = centred().UId;
	const auto slot = static_cast<std::int64_t>(getCardIndexWithUId(card));
	if (win09Data.raising == Trait::skill)
		collection.sendCardStuntLevelUpRequest(card, slot, payment, closeConfirmation);
	else
		collection.sendCardHPMaxLevelUpRequest(card, slot, payment, closeConfirmation);
}

void hasGrown(const CommonCardData& card, Trait trait)
{
	cardsHaveChanged();
	const bool of_skill = trait == Trait::skill;
	const Point reached{bar_start + bar_step * static_cast<float>(growthOf(card, trait).level),
		of_skill ? skill_bar_height : health_bar_height};
	Node& bars = *heroes.member("bars");
	addEffectANode(bars, "Gui30.9", reached, "Default Timeline");
	addEffectANode(bars, "Gui30.19", of_skill ? skill_burst : health_burst, "Default Timeline");
}

// --- buying, trying, leading ---

void askToLead()
{
	GetArmyMgr().sendSetArmyRequest(centred().UId);
}

void leaderWasAnswered(const ArmyRecord& old)
{
	cardsHaveChanged();
	if (!GetArmyMgr().getIsCardInArmy(old.card))
		showTip(text(text_new_leader));
}

void buy()
{
	if (affords(priceOfCard(carousel.slot())))
		GetCardMgr().sendCardGetRequest(carousel.slot());
}

// A touch sends it away once it has been seen; until then touches pass.
void welcomeHero(const CommonCardData& card)
{
	welcome.open("Gui09.2", {.opening = "", .blocker = false});
	if (!welcome)
		return;
	showCard(*welcome.member("card"), card, false);
	welcome->play("Timeline1",
		[] { showModulLayer(*welcome, nullptr, {.ended = [](const Touch&) { welcome.close(); }}); });
}

// Shows what the data holds now, and welcomes a card that has come, also one whose answer was lost. False
// when none has.
bool welcomeNewcomer()
{
	const std::vector<CommonCardData> before = win09Data.cards;
	cardsHaveChanged();
	const auto come =
		std::ranges::mismatch(win09Data.cards, before, {}, &CommonCardData::UId, &CommonCardData::UId).in1;
	if (come == win09Data.cards.end() || come->UId == 0)
		return false;
	welcomeHero(*come);
	return true;
}

// A refusal is an answer too.
void purchaseAnswered()
{
	if (!welcomeNewcomer())
		showTip(text_not_bought);
}

void tryOut(int, Button* button)
{
	button->setEnabled(false);
	beginHeroTrial(carousel.slot());
}

int slotOfLeader()
{
	return static_cast<int>(getCardIndexWithUId(GetArmyMgr().unit.card));
}

void win09_init(Node& scene, int slot)
{
	win09Data = {};
	readCards();
	openCardsScreen(heroes, "Cards_heroes", scene, welcomeNewcomer);
	carousel.build(*heroes.member("row"), lastSlot(), refresh);
	carousel.jumpTo(slot == active_hero ? slotOfLeader() : slot);
	refresh();
	win09Data.isFirstShowHand = false;
	every(1, heroes.lifetime(), showTrialTime);

	gRefreshTopBarHandler.set(heroes, [] { showStrength(heroes); });
	heroRequestRefused.set(heroes,
		[](std::int64_t error)
		{
			closeConfirmation();
			tellRefusal(error);
		});
	getCardCallback.set(heroes, purchaseAnswered);
	setArmyCallback.set(heroes, leaderWasAnswered);
	stuntLevelUpCardCallback.set(heroes, [](const CommonCardData& card) { hasGrown(card, Trait::skill); });
	HPMaxLevelUpCardCallback.set(heroes, [](const CommonCardData& card) { hasGrown(card, Trait::health); });
}
}

void showHeroCards(int slot)
{
	switchScene("cardsScene", [slot](Node& scene) { win09_init(scene, slot); });
}

void loadHeroCards()
{
	win09Data = {};
	loadCardsScreenParts();
	declareVar("XCmenuhomepageSelector09_02", [] { turn(-1); });
	declareVar("XCmenuhomepageSelector09_03", [] { turn(1); });
	declareVar("XCmenuhomepageSelector09_04", [] { askToRaise(Trait::skill); });
	declareVar("XCmenuhomepageSelector09_05", [] { askToRaise(Trait::health); });
	declareVar("XCmenuhomepageSelector09_06", askToLead);
	declareVar("XCmenuhomepageSelector09_07", showLevels);
	declareVar("XCmenuhomepageSelector09_08", tryOut);
	declarePurchase("XCmenuhomepageSelector09_09", buy);
	declarePurchase("raiseHeroForCoins", [] { raiseFor(cardMgr::coins); });
	declarePurchase("raiseHeroForGold", [] { raiseFor(cardMgr::gold); });
	declareVar("XCmenuhomepageSelector08_16", closeConfirmation);
}
