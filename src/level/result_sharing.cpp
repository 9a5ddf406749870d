#include "level/result_sharing.h"

#include "board/attempt.h"
#include "core/steps.h"
#include "engine/scene/widgets.h"
#include "level/achievements.h"
#include "level/battle_screen.h"
#include "level/level_title.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/protocol/names.h"
#include "runtime/edition.h"
#include "runtime/state/tables.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sharing.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr const char* picture_file = "shareImage.png";
constexpr double button_rests = 3;
constexpr Rect face_in_photograph{5, 5, 85, 85};

// --- What each network's answer is worth telling; 0: nothing.

int wordOfWeChat(std::int64_t code)
{
	constexpr std::int64_t silent = 1;
	constexpr std::int64_t cancelled = 2;
	if (code == silent)
		return 0;
	if (code == share_succeeded)
		return 398;
	return code == cancelled ? 399 : 400;
}

int wordOfFacebook(std::int64_t code)
{
	return code == share_succeeded ? 1354 : 1355;
}

// --- The cards.

// Friends know the player by the name and picture on the social network, where there are such.
void fillPlayerCard(Node& sender)
{
	const playerBase& profile = g_client.player->mPlayerBase;
	const std::string id = std::to_string(g_client.GetPlayerId());
	const weChatFriendMgr::Shown social =
		g_client.player->mWeChatFriendMgr.getWeChatInfo(g_client.GetPlayerId());
	Sprite& face = *sender.member<Sprite>("face");
	if (const std::string frame = getSysytemAvatarSpriteFrameWithIndex(profile.GetFaceImage());
		!frame.empty())
		face.setFrame(frame);
	if (const Size box = face.size; !social.picture.empty() && face.setFile(social.picture))
	{
		face.setPart(face_in_photograph);
		face.size = box;
	}
	const std::string name = social.name.empty() ? profile.GetPlayerName() : social.name;
	setText(sender, "name", checkUtfBytes(name) ? "user" + id : name);
	setText(sender, "id", text(text_player_id) + id);
	show(sender, "id", g_client.GetPlayerId() > 0); // no server has given one yet
	sender.position.y -= tallScreenMargin();
}

NodePtr resultCard()
{
	NodePtr card = getLayoutNode("Gui28.4", middle_of_screen);
	setText(*card, "score", std::to_string(PGameData.PVEScore));
	for (int star = 1; star <= 3; ++star)
		show(*card, "star_" + std::to_string(star), star <= PGameData.honor);
	return card;
}

NodePtr achievementCard(int achievement)
{
	NodePtr card = getLayoutNode("Gui28.3", middle_of_screen);
	showMedal(*card, achievement);
	return card;
}

// --- The answer.

void shareHasEnded(int word, std::optional<int> earned)
{
	if (word != 0)
		showTip(word);
	if (earned)
		claimShared(*earned);
}

void awaitAnswer(
	CallbackSlot<std::int64_t>& slot, int (*word_for)(std::int64_t), std::optional<int> achievement)
{
	const Popup& result = pveCheckViewTable.gameLayer; // a medal may also stand over the next level's panel
	slot.set(result ? result.lifetime() : battleVisit(),
		[word_for, achievement](std::int64_t code)
		{
			const std::optional<int> earned = code == share_succeeded ? achievement : std::nullopt;
			after(0, appLifetime(), [word = word_for(code), earned] { shareHasEnded(word, earned); });
		});
}
}

void checkViewShareAction(Button& tapped, std::optional<int> achievement)
{
	if (GET_CHANNEL_PACKAGE() == CHANNEL_PACKAGE_NOSHARE || !g_client.player)
		return;
	tapped.setEnabled(false);
	after(button_rests, tapped.lifetime(), [&tapped] { tapped.setEnabled(true); });
	const NodePtr card = achievement ? achievementCard(*achievement) : resultCard();
	setText(*card, "level", levelTitle(PGameData.wayPoint));
	fillPlayerCard(*card->member("sender"));
	startShare({.file = picture_file, .card = card});
	awaitAnswer(pveCheckViewTable.shareWeiXinCallBack, wordOfWeChat, achievement);
	awaitAnswer(pveCheckViewTable.shareFaceBookCallBack, wordOfFacebook, achievement);
}
