#include "rules/protocol/records.h"

const Fields<AccountRecord>& AccountRecord::fields()
{
	static const Fields<AccountRecord> list = {
		{"AccountId", &AccountRecord::AccountId},
		{"AccountName", &AccountRecord::AccountName},
		{"VipLevel", &AccountRecord::VipLevel},
		{"RemoteId", &AccountRecord::RemoteId},
		{"LoginTime", &AccountRecord::LoginTime},
		{"LastLogoutTime", &AccountRecord::LastLogoutTime},
		{"LastLoginTime", &AccountRecord::LastLoginTime},
		{"RegistTime", &AccountRecord::RegistTime},
	};
	return list;
}

const Fields<ProfileRecord>& ProfileRecord::fields()
{
	static const Fields<ProfileRecord> list = {
		{"PlayerId", &ProfileRecord::PlayerId},
		{"playerName", &ProfileRecord::playerName},
		{"sex", &ProfileRecord::sex},
		{"faceImage", &ProfileRecord::faceImage},
		{"activity", &ProfileRecord::activity},
		{"influence", &ProfileRecord::influence},
		{"renameFlag", &ProfileRecord::renameFlag},
		{"serverId", &ProfileRecord::serverId},
	};
	return list;
}

const Fields<BasicRecord>& BasicRecord::fields()
{
	static const Fields<BasicRecord> list = {
		{"Money", &BasicRecord::Money, an_amount},
		{"Gold", &BasicRecord::Gold, an_amount},
		{"Stamina", &BasicRecord::Stamina, a_balance},
		{"StaminaUpTime", &BasicRecord::StaminaUpTime},
		{"DailyWeek", &BasicRecord::DailyWeek},
		{"DailyMask", &BasicRecord::DailyMask},
		{"RookieStep", &BasicRecord::RookieStep},
		{"PlayerFlag", &BasicRecord::PlayerFlag},
		{"StarCount", &BasicRecord::StarCount, an_amount},
		{"MaxMap", &BasicRecord::MaxMap},
		{"ItemUUID", &BasicRecord::ItemUUID},
		{"StarRewardCount", &BasicRecord::StarRewardCount},
		{"PacketId", &BasicRecord::PacketId},
		{"Version", &BasicRecord::Version},
		{"ReMask", &BasicRecord::ReMask},
		{"StaminaBuy", &BasicRecord::StaminaBuy},
		{"MaxStamina", &BasicRecord::MaxStamina, an_amount},
		{"PayCount", &BasicRecord::PayCount},
		{"PayTime", &BasicRecord::PayTime},
		{"ADClose", &BasicRecord::ADClose},
		{"CostSum", &BasicRecord::CostSum},
		{"MaxMapStartTime", &BasicRecord::MaxMapStartTime},
		{"PersonalWords", &BasicRecord::PersonalWords},
	};
	return list;
}

const Fields<CardRecord>& CardRecord::fields()
{
	static const Fields<CardRecord> list = {
		{"UUID", &CardRecord::UUID},
		{"DataId", &CardRecord::DataId},
	};
	return list;
}

const Fields<ArmyRecord>& ArmyRecord::fields()
{
	static const Fields<ArmyRecord> list = {
		{"card", &ArmyRecord::card},
	};
	return list;
}

const Fields<EquipmentRecord>& EquipmentRecord::fields()
{
	static const Fields<EquipmentRecord> list = {
		{"UId", &EquipmentRecord::UId},
		{"DataId", &EquipmentRecord::DataId},
	};
	return list;
}

const Fields<MissionRecord>& MissionRecord::fields()
{
	static const Fields<MissionRecord> list = {
		{"missionId", &MissionRecord::missionId},
		{"count", &MissionRecord::count},
		{"isClaim", &MissionRecord::isClaim},
		{"isDone", &MissionRecord::isDone},
		{"flag1", &MissionRecord::flag1},
		{"flag2", &MissionRecord::flag2},
		{"dateStart", &MissionRecord::dateStart},
		{"dateEnd", &MissionRecord::dateEnd},
	};
	return list;
}

const Fields<ReachedLevelRecord>& ReachedLevelRecord::fields()
{
	static const Fields<ReachedLevelRecord> list = {
		{"mapId", &ReachedLevelRecord::mapId},
		{"scorePve", &ReachedLevelRecord::scorePve, an_amount},
		{"honorPve", &ReachedLevelRecord::honorPve, a_balance},
		{"IsGetPve", &ReachedLevelRecord::IsGetPve},
		{"playCountPve", &ReachedLevelRecord::playCountPve, an_amount},
	};
	return list;
}

const Fields<ItemRecord>& ItemRecord::fields()
{
	static const Fields<ItemRecord> list = {
		{"DataId", &ItemRecord::DataId},
		{"Count", &ItemRecord::Count, an_amount},
		{"TempCount", &ItemRecord::TempCount, an_amount},
		{"LimitTime", &ItemRecord::LimitTime},
	};
	return list;
}

const Fields<FriendRecord>& FriendRecord::fields()
{
	static const Fields<FriendRecord> list = {
		{"FriendId", &FriendRecord::FriendId},
		{"FriendName", &FriendRecord::FriendName},
		{"PeachTime", &FriendRecord::PeachTime},
		{"MaxMapId", &FriendRecord::MaxMapId},
		{"MaxStart", &FriendRecord::MaxStart, an_amount},
		{"FriendFace", &FriendRecord::FriendFace},
		{"VipLevel", &FriendRecord::VipLevel},
		{"WeChatNickname", &FriendRecord::WeChatNickname},
		{"WeChatMD5", &FriendRecord::WeChatMD5},
		{"Intimate", &FriendRecord::Intimate},
		{"Initiative", &FriendRecord::Initiative},
		{"PersonalWords", &FriendRecord::PersonalWords},
	};
	return list;
}

const Fields<MailRecord>& MailRecord::fields()
{
	static const Fields<MailRecord> list = {
		{"UID", &MailRecord::UID},
		{"sender", &MailRecord::sender},
		{"sender_name", &MailRecord::sender_name},
		{"money", &MailRecord::money, an_amount},
		{"gold", &MailRecord::gold, an_amount},
		{"itemId", &MailRecord::itemId},
		{"item_count", &MailRecord::item_count, an_amount},
		{"title", &MailRecord::title},
		{"content", &MailRecord::content},
		{"type", &MailRecord::type},
		{"send_time", &MailRecord::send_time},
	};
	return list;
}

const Fields<CooldownRecord>& CooldownRecord::fields()
{
	static const Fields<CooldownRecord> list = {
		{"ID", &CooldownRecord::ID},
		{"OccurTime", &CooldownRecord::OccurTime},
		{"EndTime", &CooldownRecord::EndTime},
		{"Type", &CooldownRecord::Type},
		{"HistoryFlag", &CooldownRecord::HistoryFlag},
		{"Flag1", &CooldownRecord::Flag1},
		{"Flag2", &CooldownRecord::Flag2},
		{"Flag3", &CooldownRecord::Flag3},
		{"Flag4", &CooldownRecord::Flag4},
		{"Flag5", &CooldownRecord::Flag5},
	};
	return list;
}

const Fields<ActivityRecord>& ActivityRecord::fields()
{
	static const Fields<ActivityRecord> list = {
		{"mapId", &ActivityRecord::mapId},
		{"scorePve", &ActivityRecord::scorePve, an_amount},
		{"honorPve", &ActivityRecord::honorPve, a_balance},
		{"record", &ActivityRecord::record},
		{"week", &ActivityRecord::week},
	};
	return list;
}

const Fields<SocialProfileRecord>& SocialProfileRecord::fields()
{
	static const Fields<SocialProfileRecord> list = {
		{"FriendId", &SocialProfileRecord::FriendId},
		{"nickname", &SocialProfileRecord::nickname},
		{"headimgurl", &SocialProfileRecord::headimgurl},
		{"headmd5", &SocialProfileRecord::headmd5},
		{"sex", &SocialProfileRecord::sex},
		{"headfile", &SocialProfileRecord::headfile},
	};
	return list;
}
