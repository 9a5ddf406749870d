// Which phone it is, and how the world outside the game answers.
#include "playtest.h"

#include "engine/window.h"
#include "phone/cash_desk.h"
#include "phone/invitations.h"
#include "phone/phone.h"
#include "phone/sharing.h"
#include "phone/video_player.h"
#include "phone/web.h"

namespace
{
// These two hold from the next start on.
void setPlatform(const Words& words)
{
	if (words.text(0) != "android" && words.text(0) != "ios")
		throw Failure("the platform is android or ios");
	setup.platform = words.text(0) == "ios" ? PLATFORM_IOS : PLATFORM_ANDROID;
}

void setChannel(const Words& words)
{
	setup.channel = words.text(0) == "none" ? "" : words.text(0);
}

void setShareAnswer(const std::string& word)
{
	static const std::map<std::string, ShareAnswer> answers = {{"ok", ShareAnswer::shared},
		{"cancel", ShareAnswer::cancel}, {"fail", ShareAnswer::fail}, {"never", ShareAnswer::never}};
	if (!answers.contains(word))
		throw Failure("unknown answer for a share: " + word);
	answerShares(answers.at(word));
}

void setVideoAnswer(const std::string& word)
{
	static const std::map<std::string, VideoAnswer> answers = {{"ask", VideoAnswer::ask},
		{"watched", VideoAnswer::watched}, {"left", VideoAnswer::left}, {"none", VideoAnswer::none}};
	if (!answers.contains(word))
		throw Failure("unknown answer for a video: " + word);
	answerVideos(answers.at(word));
}

// The player taps an invitation: this text, or else the one that was copied last, on whichever device.
void tapInvitation(const Words& words)
{
	if (!followInvitation(words.has(0) ? words.from(0) : clipboardText()))
		throw Failure(no_invitation);
	if (!is_open)
		return;
	goToBackground();
	comeToForeground();
}

void setAnswer(const Words& words)
{
	if (words.text(0) == "share")
		return setShareAnswer(words.text(1));
	if (words.text(0) == "video")
		return setVideoAnswer(words.text(1));
	static const std::map<std::string, DeskAnswer> answers = {{"ask", DeskAnswer::ask},
		{"ok", DeskAnswer::pay}, {"cancel", DeskAnswer::cancel}, {"fail", DeskAnswer::fail},
		{"never", DeskAnswer::never}};
	if (words.text(0) == "internet")
		return answerInternet(words.text(1) == "on");
	if (words.text(0) != "pay" || !answers.contains(words.text(1)))
		throw Failure("unknown answer: " + words.from(0));
	answerPayments(answers.at(words.text(1)), words.has(2) ? words.number(2) : 0);
}
}

Commands phoneCommands()
{
	return {
		{"platform android/ios", "the kind of phone, from the next start on", setPlatform},
		{"channel NAME/none", "the edition's sales channel, from the next start on", setChannel},
		{"answer WHAT HOW",
			"how the platform answers from now on:\n"
			"pay ask/ok [SECONDS LATE]/cancel/fail/never; video ask/watched/left/none;\n"
			"share ok/cancel/fail/never; internet on/off",
			setAnswer},
		{"invitation [TEXT]", "follows this invitation, or the one that was copied last", tapInvitation},
	};
}
