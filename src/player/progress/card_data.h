// The hero cards as screens show them, and what screens hear of the server's answers about them.
#pragma once

#include "core/callback_slot.h"
#include "rules/protocol/records.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

class armyMgr;
class cardMgr;

// Of the player who plays.
cardMgr& GetCardMgr();
armyMgr& GetArmyMgr();

// A card as screens show one.
struct CommonCardData
{
	bool IsInArmy = false;
	bool IsSelected = false;
	std::int64_t UId = 0; // 0 for a card that the player does not have
	std::int64_t DataId = 0;
	std::int64_t StuntLv = 1;
	std::int64_t HPMaxLv = 1;

	std::string Name;
	std::string CardNote;
	std::string Picture;
	std::string Mark;
	std::int64_t AttackAttribute = 0;
	std::int64_t Quality = 0;
	std::int64_t StatsID = 0;
	std::int64_t HPStatsID = 0;
	std::int64_t SkillStatsID = 0;
	std::int64_t ActiveSkillId = 0;
	std::int64_t PassiveSkillId = 0; // 0 for none
	std::int64_t SellMoneyType = 0;
	std::int64_t SellMoneyScale = 0;
};
std::optional<CommonCardData> getBaseCardDataWithDataId(std::int64_t data_id);
std::optional<CommonCardData> getCommonCardDataWithUId(std::int64_t card); // one of the player's
std::size_t getCardIndexWithUId(std::int64_t card); // its place in the collection, from 1

// With a test, those that pass it; or, with `except`, those that don't.
std::vector<CommonCardData> getAllCardsWithCondictionFunc(
	bool except = false, const std::function<bool(const CommonCardData&)>& test = nullptr);

struct SkillData
{
	std::int64_t ID = 0;
	std::string Name;
	std::string Icon;
	std::string Note;
	std::int64_t SkillType = 0;
	std::int64_t SkillRound = 0;
};
SkillData getSkillCommonDataWithDataID(std::int64_t skill); // empty when there is no such skill

// The name and the note of a card, a skill or a series of equipment; empty when there are none.
struct CardWords
{
	std::string name;
	std::string note;
};
const CardWords& wordsOf(std::int64_t id);

// Frames of art.
std::string getCardQualitySpriteFrame(std::int64_t quality);
std::string getSkillSpriteFrame(const std::string& icon);

// A card that the player does not have can be tried for twenty minutes.
void SetTryTimes(int slot);                // from now on
std::int64_t tryPlaySecondsLeft(int slot); // 0 when it is over or never began

// The server has refused to raise a hero or an item, to change the line-up, or to draw; its code.
inline CallbackSlot<std::int64_t> heroRequestRefused;

inline CallbackSlot<const CommonCardData&> stuntLevelUpCardCallback; // its skill has grown
inline CallbackSlot<const CommonCardData&> HPMaxLevelUpCardCallback; // its health has
inline CallbackSlot<> getCardCallback; // a purchase was answered, with yes or no
// The choice of a leader was answered, with yes or no; gets the record as it was.
inline CallbackSlot<const ArmyRecord&> setArmyCallback;

// --- Currently unused: kept as part of the interface.

std::size_t getCardsNum(); // how many the player has
std::string getCardSpriteFrame(const std::string& picture, bool avatar);

// The sets that the cards in a line-up of six complete, and in which positions (from 1) their cards stand.
std::map<std::int64_t, std::vector<int>> combatUnion_getStatId(const std::array<std::int64_t, 6>& cards);
