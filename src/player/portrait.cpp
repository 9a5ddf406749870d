#include "player/portrait.h"

#include "engine/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/names.h"
#include "runtime/formats.h"
#include "runtime/popup.h"

#include <algorithm>

namespace
{
constexpr std::int64_t first_face = 1;

std::string nameToShow(const CommonSocialData& player, const std::string& nickname)
{
	if (nickname.empty())
		return player.FriendName;
	return checkUtfBytes(nickname) ? "user" + std::to_string(player.FriendId) : nickname;
}
}

void showPortrait(const Node& card, const CommonSocialData& player, float margin, float side)
{
	const auto profile = g_client.player->mWeChatFriendMgr.getWeChatInfo(player.FriendId);
	setText(card, "name", nameToShow(player, profile.name));

	Sprite& face = *card.member<Sprite>("face");
	const std::string frame = getSysytemAvatarSpriteFrameWithIndex(std::max(player.FriendFace, first_face));
	if (!frame.empty())
		face.setFrame(frame);
	if (!profile.picture.empty() && face.setFile(profile.picture))
		face.setPart(Rect{margin, margin, side, side});

	const char* badge = getVIPicon(player.VipLevel);
	show(card, "vip", badge != nullptr);
	if (badge)
		setPicture(card, "vip", badge);
}
