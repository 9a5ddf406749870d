// Names and pictures that players show on the social network, kept so that screens can draw them: the
// player's own, the friends', and those of others whom rankings have shown. They fill pages of 200, and each
// page is stored for itself.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"

#include <filesystem>
#include <set>
#include <vector>

class weChatFriendMgr : public NetMultiUnit<SocialProfileRecord>
{
public:
	explicit weChatFriendMgr(PlayerAbstract& owner);

	void onRookieLogin() {}
	bool onLoaded() override;
	Saved SaveTofile(std::int64_t account_id) override;

	struct Shown
	{
		std::string name;              // none: the name in the game
		std::filesystem::path picture; // none: the built-in face
	};
	Shown getWeChatInfo(std::int64_t id);

	void updateList(); // friends have changed: asks for what is new about them
	void updateOthers(const std::vector<std::int64_t>& ids);

	// The server's answers.
	void updateSelfInfo(Packet& packet);
	void updateInfo(Packet& packet);
	void updateOtherSimpleInfo(Packet& packet);

	SocialProfileRecord* getAllWechatUnit(std::int64_t id); // none when nothing is known
	SocialProfileRecord& addAllWechatUnit(SocialProfileRecord profile);
	void delAllWechatUnit(std::int64_t id);

	std::vector<Records<SocialProfileRecord>> AllWechatCache; // the pages

private:
	void askForProfiles(std::string_view message, const std::vector<std::int64_t>& ids);
	void fetchPicture(const SocialProfileRecord& profile);

	std::set<std::int64_t> CheckedPlayer; // strangers whom the server was asked about
};

// A picture was downloaded: screens that show faces redraw them.
inline CallbackSlot<> showmyship;              // the map
inline CallbackSlot<> downloadCompleteRefresh; // a ranking
