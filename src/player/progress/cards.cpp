#include "player/progress/cards.h"

#include "player/client.h"
#include "player/link/messages.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "player/progress/card_data.h"
#include "rules/cards/equipment.h"

#include <algorithm>

namespace
{
// Returns the function that sends a request as a world message of its own.
std::function<void()> worldMessage(std::string_view message, Value::List values)
{
	return [message, values = std::move(values)]
	{
		g_client.player->mPacketCache.sendAll(); // as before anything that goes at once
		SendPacket.clear();
		for (const Value& value : values)
			SendPacket.write(value);
		sendForPlayer(message, SendPacket);
	};
}

CardRecord* heldCard(Records<CardRecord>& cards, std::int64_t data_id)
{
	const auto held = std::find_if(
		cards.begin(), cards.end(), [data_id](const auto& entry) { return entry.second.DataId == data_id; });
	return held == cards.end() ? nullptr : &held->second;
}
}

cardMgr::cardMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mCardMgr", SYS_CARD)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("get", [](const auto&) { getCardCallback(); });

	// The answer names the card.
	const auto grown = [this](const Reply<CardRecord>& reply, CallbackSlot<const CommonCardData&>& tell)
	{
		const std::optional<CommonCardData> card = getCommonCardDataWithUId(reply.extra[0].whole());
		if (reply.error != 0 || !card)
			return heroRequestRefused(reply.error);
		player.mArmyMgr.updateArmyCardStat(card->UId);
		tell(*card);
	};
	registerNotify("stuntLevelUp", [grown](const auto& reply) { grown(reply, stuntLevelUpCardCallback); });
	registerNotify("HPMaxLevelUp", [grown](const auto& reply) { grown(reply, HPMaxLevelUpCardCallback); });
}

const CardRecord* cardMgr::onRookieLogin()
{
	return addCard({.DataId = first_card});
}

CardRecord* cardMgr::addCard(CardRecord card)
{
	if (heldCard(units, card.DataId))
		return nullptr;
	if (card.UUID == 0)
		card.UUID = player.GetUUID();
	UpdateToFile();
	return &addUnit(card);
}

void cardMgr::sendCardGetRequest(std::int64_t slot)
{
	buyFromServer(*this, "get", {Value(slot)}, {});
}

void cardMgr::sendCardGetRequest_(std::int64_t slot)
{
	buyFromServer("get", worldMessage("C_W_CARD_GET", {Value(slot)}), {});
}

void cardMgr::sendCardStuntLevelUpRequest(
	std::int64_t card, std::int64_t slot, Payment payment, std::function<void()> close)
{
	buyFromServer("stuntLevelUp",
		worldMessage("C_W_CARD_STUNT_LEVEL_UP", {card, slot, static_cast<int>(payment)}),
		{.close = std::move(close)});
}

void cardMgr::sendCardHPMaxLevelUpRequest(
	std::int64_t card, std::int64_t slot, Payment payment, std::function<void()> close)
{
	buyFromServer("HPMaxLevelUp",
		worldMessage("C_W_CARD_HPMAX_LEVEL_UP", {card, slot, static_cast<int>(payment)}),
		{.close = std::move(close)});
}

void cardMgr::sendhangCardRequest(std::int64_t card, std::int64_t position, std::int64_t duration)
{
	worldMessage("C_W_CARD_HANG_REQUEST", {card, position, duration})();
}

void cardMgr::sendGethangPainequest(std::int64_t position)
{
	worldMessage("C_W_CARD_HANG_GET_PAIN", {Value(position)})();
}

void cardMgr::sendBuyHangangquest(std::int64_t position)
{
	worldMessage("C_W_CARD_HANG_BUY", {Value(position)})();
}

armyMgr::armyMgr(PlayerAbstract& owner) : NetSingleUnit(owner, "mArmyMgr", SYS_ARMY)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });

	// The own server's answers name what was there before.
	registerNotify("setCard",
		[this](const auto& reply)
		{
			setCard_mod_({reply.extra[0].whole(reply.old.value_or(unit).card)});
			if (reply.error != 0)
				heroRequestRefused(reply.error);
		});
	registerNotify("EquipItem",
		[this](const auto& reply)
		{
			if (reply.error != 0)
				return heroRequestRefused(reply.error);
			EquipItem_mod({reply.extra[0].whole(), reply.extra[1].whole(), reply.extra[2].whole()});
		});
}

armyMgr::Pets armyMgr::pets() const
{
	return itemsWorn(player.mCooldownMgr.units);
}

void armyMgr::onRookieLogin(const CardRecord* card)
{
	if (!card)
		card = heldCard(player.mCardMgr.units, first_card);
	if (card)
		unit.card = card->UUID;
	UpdateToFile();
}

void armyMgr::sendSetArmyRequest(std::int64_t card)
{
	askServer("setCard", worldMessage("C_W_SET_CARD", {Value(card)}));
}

void armyMgr::sendEquipItemRequest(bool equip, std::int64_t item)
{
	askServer("EquipItem", worldMessage("C_W_EQUIP_ITEM", {equip ? 1 : 0, item}));
}
