#include "player/social/portrait.h"

#include "engine/scene/widgets.h"
#include "engine/text/letters.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/protocol/names.h"
#include "runtime/text/formats.h"
#include "runtime/ui/popup.h"

#include <algorithm>

namespace
{
constexpr std::int64_t first_face = 1;
constexpr const char* medals[] = {"XCUI13_08", "XCUI13_09", "XCUI13_10"};

// What this machine can draw of a name. When that is nothing, the player's number stands for it.
std::string nameToShow(const CommonSocialData& player, const std::string& nickname)
{
	const std::string& name = nickname.empty() ? player.FriendName : nickname;
	const std::string shown = checkUtfBytes(name) ? "" : drawablePart(name);
	if (const std::size_t first = shown.find_first_not_of(' '); first != std::string::npos)
		return shown.substr(first);
	if (name.empty())
		return name;
	return (nickname.empty() ? "username" : "user") + std::to_string(player.FriendId);
}

void showBuiltInFace(Sprite& face, const CommonSocialData& player)
{
	const std::string frame = getSysytemAvatarSpriteFrameWithIndex(std::max(player.FriendFace, first_face));
	if (!frame.empty())
		face.setFrame(frame);
}

// The cut is drawn as wide as the built-in face. Of a picture that is too small for it, the middle fills the
// face's place.
void showPicture(Sprite& face, const std::filesystem::path& file, const Rect& cut)
{
	const float width = face.size.width;
	if (!face.setFile(file))
		return;
	const Size whole = frameSize(face.frame());
	if (whole.width < cut.x + cut.width || whole.height < cut.y + cut.height)
		return;
	face.setPart(Rect{cut.x, whole.height - cut.y - cut.height, cut.width, cut.height});
	face.size = {width, width * cut.height / cut.width};
}
}

void showPortrait(const Node& card, const CommonSocialData& player, float margin, float side)
{
	showPortrait(card, player, Rect{margin, margin, side, side});
}

void showPortrait(const Node& card, const CommonSocialData& player, const Rect& cut)
{
	showPlainPortrait(card, player);
	setText(card, "name", portraitName(player));
	showFace(*card.member<Sprite>("face"), player, cut);
}

void showFace(Sprite& face, const CommonSocialData& player, const Rect& cut)
{
	showBuiltInFace(face, player);
	const auto profile = g_client.player->mWeChatFriendMgr.getWeChatInfo(player.FriendId);
	if (!profile.picture.empty())
		showPicture(face, profile.picture, cut);
}

std::string portraitName(const CommonSocialData& player)
{
	return nameToShow(player, g_client.player->mWeChatFriendMgr.getWeChatInfo(player.FriendId).name);
}

std::string ownPlayerId()
{
	return g_client.GetPlayerId() > 0 ? std::to_string(g_client.GetPlayerId()) : "–";
}

void showPlainPortrait(const Node& card, const CommonSocialData& player)
{
	setText(card, "name", nameToShow(player, ""));
	showBuiltInFace(*card.member<Sprite>("face"), player);

	const char* badge = getVIPicon(player.VipLevel);
	show(card, "vip", badge != nullptr);
	if (badge)
		setPicture(card, "vip", badge);
}

void showRankMedal(const Node& row, int place)
{
	const bool has_medal = place >= 1 && place <= std::ssize(medals);
	show(row, "medal", has_medal);
	show(row, "place", !has_medal);
	if (has_medal)
		setPicture(row, "medal", medals[place - 1]);
	else
		setNumber(row, "place", place);
}
