#include "player/social_profiles.h"

weChatFriendMgr::weChatFriendMgr(PlayerAbstract& owner)
	: NetMultiUnit(owner, "mWeChatFriendMgr", SYS_WECHAT_FRIEND)
{
}
