// The player's hero cards, and which of them is active.
#pragma once

#include "core/callback_slot.h"
#include "player/unit.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

class cardMgr : public NetMultiUnit<CardRecord>
{
public:
	explicit cardMgr(PlayerAbstract& owner);

	const CardRecord* onRookieLogin();          // the first card; none when the player has it already
	CardRecord* addCard(CardRecord card);       // none when the player has one of its kind
	void sendCardGetRequest(std::int64_t slot); // buys the card in this place of the collection

	enum Payment
	{
		coins = 1,
		gold = 2
	};
	void sendCardStuntLevelUpRequest(std::int64_t card, std::int64_t slot, Payment payment);
	void sendCardHPMaxLevelUpRequest(std::int64_t card, std::int64_t slot, Payment payment);

	// A card is sent to a place by the river, its gain is fetched, and a further place is bought.
	void sendhangCardRequest(std::int64_t card, std::int64_t position, std::int64_t duration);
	void sendGethangPainequest(std::int64_t position);
	void sendBuyHangangquest(std::int64_t position);
};

class armyMgr : public NetSingleUnit<ArmyRecord>
{
public:
	explicit armyMgr(PlayerAbstract& owner);

	void onRookieLogin(const CardRecord* card);
	bool getIsCardInArmy(std::int64_t card) const { return unit.card == card; }
	void sendSetArmyRequest(std::int64_t card);
	void sendEquipItemRequest(bool equip, std::int64_t item);
};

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

// The sets that the cards in a line-up of six complete, and in which positions (from 1) their cards stand.
std::map<std::int64_t, std::vector<int>> combatUnion_getStatId(const std::array<std::int64_t, 6>& cards);

// Frames of art.
std::string getCardQualitySpriteFrame(std::int64_t quality);
std::string getCardSpriteFrame(const std::string& picture, bool avatar);
std::string getSkillSpriteFrame(const std::string& icon);

// A card that the player does not have can be tried for twenty minutes.
void SetTryTimes(int slot);                // from now on
std::int64_t tryPlaySecondsLeft(int slot); // 0 when it is over or never began

// A server's answer to a request that it does not serve.
void W_C_NotOpenYet(const Value& header, Packet& packet);

extern CallbackSlot<const CommonCardData&> stuntLevelUpCardCallback; // its skill has grown
extern CallbackSlot<const CommonCardData&> HPMaxLevelUpCardCallback; // its health has
extern CallbackSlot<> getCardCallback;                  // a purchase was answered, with yes or no
extern CallbackSlot<const ArmyRecord&> setArmyCallback; // another is active now; the record as it was
