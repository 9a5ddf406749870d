// Rewards for updating: the server gives the one for a downloaded update, the game the one for a new app.
#include "core/clock.h"
#include "player/goods/basic_slots.h"
#include "player/link/requests.h"
#include "player/player.h"
#include "rules/cooldown_ids.h"
#include "rules/updates.h"
#include "runtime/text/formats.h"

void basicInfo::GetCodeVersionReward()
{
	if (CheckCodeVersion())
		askServer(*this, "GetVersionReward");
}

void basicInfo::recordUpdateVersion()
{
	coolDownMgr& cooldowns = player.mCooldownMgr;
	const int installed = installedAppVersion();
	if (installed == 0 || cooldowns.GetCoolDownInfoByID(COOL_EVENT_UPDATE_VERSION))
		return;
	cooldowns.AddCoolDownInfo(COOL_EVENT_UPDATE_VERSION, COOLDOWN_INFI).second->Flag1 = installed;
	cooldowns.UpdateToFile();
	sendServerCache("recordUpdateVersion", installed, wallSeconds());
}

void basicInfo::getUpdateAward()
{
	CooldownRecord* recorded = player.mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_UPDATE_VERSION);
	const int installed = installedAppVersion();
	if (!recorded || recorded->Flag1 >= installed)
		return;
	recorded->Flag1 = installed;
	player.mCooldownMgr.UpdateToFile();
	player.mPackageMgr.addItems(update_award.items);
	player.mPackageMgr.UpdateToFile();
	sendServerCache("getUpdateAward", installed);

	Value::List ids;
	for (const ItemCount& item : update_award.items)
		ids.emplace_back(item.id);
	getUpdateAwardCallback(ids);
}
