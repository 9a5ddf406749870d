// Names and pictures that players show on the social network, kept so that screens can draw them.
#pragma once

#include "player/unit.h"

class weChatFriendMgr : public NetMultiUnit<SocialProfileRecord>
{
public:
	explicit weChatFriendMgr(PlayerAbstract& owner);

	void onRookieLogin() {}
	void updateSelfInfo(Packet& packet);
	void updateInfo(Packet& packet);
	void updateOtherSimpleInfo(Packet& packet);
};
