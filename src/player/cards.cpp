#include "player/cards.h"

#include "player/card_data.h"
#include "player/client.h"
#include "player/link.h"
#include "player/messages.h"
#include "player/player.h"
#include "rules/equipment.h"

#include <algorithm>

namespace
{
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
			return;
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
	waitForAnswer();
	sendServer("get", slot);
}

void cardMgr::sendCardGetRequest_(std::int64_t slot)
{
	waitForAnswer();
	sendHeroMessage(player, "C_W_CARD_GET", {slot});
}

void cardMgr::sendCardStuntLevelUpRequest(std::int64_t card, std::int64_t slot, Payment payment)
{
	waitForAnswer();
	sendHeroMessage(player, "C_W_CARD_STUNT_LEVEL_UP", {card, slot, payment});
}

void cardMgr::sendCardHPMaxLevelUpRequest(std::int64_t card, std::int64_t slot, Payment payment)
{
	waitForAnswer();
	sendHeroMessage(player, "C_W_CARD_HPMAX_LEVEL_UP", {card, slot, payment});
}

void cardMgr::sendhangCardRequest(std::int64_t card, std::int64_t position, std::int64_t duration)
{
	sendHeroMessage(player, "C_W_CARD_HANG_REQUEST", {card, position, duration});
}

void cardMgr::sendGethangPainequest(std::int64_t position)
{
	sendHeroMessage(player, "C_W_CARD_HANG_GET_PAIN", {position});
}

void cardMgr::sendBuyHangangquest(std::int64_t position)
{
	sendHeroMessage(player, "C_W_CARD_HANG_BUY", {position});
}

armyMgr::armyMgr(PlayerAbstract& owner) : NetSingleUnit(owner, "mArmyMgr", SYS_ARMY)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });

	// The own server's answers name what was there before.
	registerNotify("setCard",
		[this](const auto& reply) { setCard_mod_({reply.extra[0].whole(reply.old.value_or(unit).card)}); });
	registerNotify("EquipItem",
		[this](const auto& reply)
		{
			if (reply.error == 0)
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
	waitForAnswer();
	sendHeroMessage(player, "C_W_SET_CARD", {card});
}

void armyMgr::sendEquipItemRequest(bool equip, std::int64_t item)
{
	waitForAnswer();
	sendHeroMessage(player, "C_W_EQUIP_ITEM", {equip ? 1 : 0, item});
}

void sendHeroMessage(
	PlayerAbstract& player, std::string_view message, std::initializer_list<std::int64_t> values)
{
	player.sendQueueFirst();
	SendPacket.clear();
	for (const std::int64_t value : values)
		SendPacket.write(value);
	sendWorld(message, SendPacket);
}
