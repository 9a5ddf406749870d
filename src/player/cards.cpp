#include "player/cards.h"

#include "player/link.h"
#include "player/player.h"

#include <algorithm>

CallbackSlot<> getCardCallback;
CallbackSlot<const ArmyRecord&> setArmyCallback;

namespace
{
constexpr std::int64_t first_card = 4000001;

CardRecord* heldCard(Records<CardRecord>& cards, std::int64_t data_id)
{
	const auto held = std::find_if(cards.begin(), cards.end(),
								   [data_id](const auto& entry) { return entry.second.DataId == data_id; });
	return held == cards.end() ? nullptr : &held->second;
}
}

cardMgr::cardMgr(PlayerAbstract& owner) : NetMultiUnit(owner, "mCardMgr", SYS_CARD)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("get", [](const auto&) { getCardCallback(); });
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

armyMgr::armyMgr(PlayerAbstract& owner) : NetSingleUnit(owner, "mArmyMgr", SYS_ARMY)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("setCard", [this](const auto& reply) { setArmyCallback(reply.old.value_or(unit)); });
}

void armyMgr::onRookieLogin(const CardRecord* card)
{
	if (!card)
		card = heldCard(player.mCardMgr.units, first_card);
	if (card)
		unit.card = card->UUID;
	UpdateToFile();
}
