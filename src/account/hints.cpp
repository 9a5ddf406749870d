#include "account/hints.h"

#include "account/sign_in.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scenes.h"
#include "engine/widgets.h"
#include "player/device_ids.h"
#include "player/link.h"
#include "rules/records.h"
#include "runtime/layouts.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/texts.h"

#include <array>
#include <ctime>
#include <optional>

namespace
{
constexpr float gain_seconds = 1;
constexpr Point middle_of_screen{160, 240};
constexpr int above_popups = 60;

Handle<Node> prompt;
Handle<Node> conflict_notice;
Handle<Node> offline_notice;
bool offline_armed = false;

struct Conflict
{
	std::int64_t level;
	std::string date;
};
std::optional<Conflict> conflict;

Node* rootLayer()
{
	const NodePtr scene = runningScene();
	return scene && !scene->children().empty() ? scene->children().front().get() : nullptr;
}

NodePtr openNotice(std::string_view layout)
{
	Node* root = rootLayer();
	if (!root)
		return nullptr;
	const NodePtr notice = getLayoutNode(layout, middle_of_screen);
	root->addChild(notice, above_popups);
	notice->play("open");
	return notice;
}

void closeNotice(Handle<Node>& notice)
{
	if (notice)
		notice->remove();
	notice = nullptr;
}

void closePrompt(std::optional<bool> answer)
{
	closeNotice(prompt);
	LoginWexinCallBack(answer);
}

void signOut()
{
	closeNotice(prompt);
	forgetBoundId();
	setlogoutWithFacebook();
	setlogoutWithWeChat();
	refreshButton();
}

std::string localDate()
{
	const std::time_t now = wallSeconds();
	std::tm day = {};
	localtime_r(&now, &day);
	std::array<char, 32> words = {};
	std::strftime(words.data(), words.size(), "%d/%m/%Y %H:%M", &day);
	return words.data();
}

void showDataConflict()
{
	closeNotice(conflict_notice);
	const NodePtr notice = openNotice("Hint003");
	if (!notice)
		return;
	blockTouchesBehind(*notice);
	if (auto* label = notice->member<Label>("words"))
		label->setText(text(535) + std::to_string(conflict->level % 1000) + text(536) + conflict->date);
	conflict_notice = notice;
	conflict.reset();
}

void tellOfMerge(MergeOutcome outcome)
{
	if (outcome == MergeOutcome::none)
		return;
	LoginWexinCallBack.clear();
	if (outcome == MergeOutcome::merged_and_more)
		LoginWexinCallBack = [](std::optional<bool>)
		{
			LoginWexinCallBack.clear();
			ShowLoginWexin(3, text(140));
		};
	ShowLoginWexin(3, text(outcome == MergeOutcome::not_merged ? 139 : 138));
}
}

void ShowLoginWexin(int kind, const std::string& words)
{
	closeNotice(prompt);
	const bool facebook = checkloginInWithFacebook();
	const bool only_tells = kind == 1 || kind == 3;
	if ((facebook && only_tells) || (!facebook && !checkloginInWithWeChat()))
		return;
	const NodePtr opened = openNotice(facebook ? "Gui27.99" : "Gui27.59");
	if (!opened)
		return;
	constexpr std::array<const char*, 4> timelines = {
		"Timelineweixin", "Timelineweixintanchang", "Timelineweixintanchang2", "Timelineweixinzhuxiao"};
	const std::string number = std::to_string(kind);
	if (auto* label = opened->member<Label>("words" + number); label && !words.empty())
		label->setText(words);
	opened->play(timelines[static_cast<std::size_t>(kind) - 1]);
	prompt = opened;
}

void showArmedNotices()
{
	if (conflict)
		showDataConflict();
	if (std::exchange(offline_armed, false))
	{
		closeNotice(offline_notice);
		offline_notice = openNotice("Hint004");
		if (offline_notice)
			blockTouchesBehind(*offline_notice);
	}
	tellOfMerge(std::exchange(LoginWexinFlag, MergeOutcome::none));
}

NodePtr CreateClickTip(bool keep_orientation, const std::string& words, Point position)
{
	const NodePtr bubble = getLayoutNode("Hint007", position);
	auto* label = bubble->member<Label>("words");
	if (label)
		label->setText(words);
	if (!keep_orientation)
	{
		bubble->scale.x = -0.5f;
		if (label)
			label->scale.x = -1;
	}
	return bubble;
}

void loadHints()
{
	prompt = nullptr;
	conflict_notice = nullptr;
	offline_notice = nullptr;
	conflict.reset();
	offline_armed = false;
	LoginWexinCallBack.clear();
	LoginWexinFlag = MergeOutcome::none;
	declareVar("Login_weixin_01", [] { closePrompt(true); });
	declareVar("Login_weixin_02", [] { closePrompt(false); });
	declareVar("Login_weixin_03", [] { closePrompt({}); });
	declareVar("Login_weixin_04", [] { closePrompt({}); });
	declareVar("Login_weixin_05", signOut);
	declareVar("Login_weixin_06", [] { closeNotice(prompt); });
	declareVar("Hint001_03", [] { closeNotice(conflict_notice); });
	declareVar("Hint001_04", [] { closeNotice(offline_notice); });
}

// --- what the player's data asks for ---

void showGain(const BasicRecord& before, const BasicRecord& now)
{
	const std::int64_t coins = now.Money - before.Money;
	const std::int64_t gold = now.Gold - before.Gold;
	if (coins <= 0 && gold <= 0)
		return;
	const NodePtr notice = openNotice("Gui06.3");
	if (!notice)
		return;
	notice->position = {};
	blockTouchesBehind(*notice);
	if (auto* label = notice->member<Label>("words"))
		label->setText(coins > 0 ? text(534) + std::to_string(coins) : text(44) + std::to_string(gold));
	removeNodeByActionTime(*notice, gain_seconds);
}

void showTooManyWaiting(bool too_many)
{
	offline_armed = too_many;
}

void showDataWasReplaced(std::int64_t level)
{
	conflict = Conflict{level, localDate()};
}
