#include "account/feedback_form.h"

#include "account/settings_popup.h"
#include "engine/scene/widgets.h"
#include "engine/text/text_field.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/link/account_slots.h"
#include "player/storage/local_db.h"
#include "rules/protocol/web_form.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/account.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/sounds.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr Color ink{0, 0, 0};
constexpr Color placeholder_ink{141, 187, 199};
constexpr float veil_opacity = 0.4f;

constexpr int text_placeholder = 538;
constexpr int text_channel = 539;
constexpr int text_player = 540;
constexpr int text_sending = 542;
constexpr int text_nothing_typed = 543;
constexpr int text_not_sent = 3668;

enum class ReportType // the servers know these numbers
{
	problem = 1,
	suggestion = 2
};

Popup form;
Popup uploading;
ReportType report_type = ReportType::problem;

// --- The first page.

void showSwitches()
{
	form.member<Button>("music")->setPictures(GetIsMusicOn() ? "Round_music" : "Round_music_off");
	form.member<Button>("effects")->setPictures(GetIsEffectOn() ? "Round_sound" : "Round_sound_off");
}

void showDetails()
{
	form.setText("version", installedVersionLine());
	form.setText("channel", text(text_channel) + GET_CHANNEL_NAME());
	form.setText("player", text(text_player) + std::to_string(GetLastLoginConfigPlayerID()));
}

void flipMusic()
{
	flipMusicSwitch();
	showSwitches();
}

void flipEffects()
{
	flipEffectSwitch();
	showSwitches();
}

// --- The second page. Its field is one line that nobody sees; the paper shows the whole message.

TextField& input()
{
	return *form.member<TextField>("input");
}

void mirrorMessage()
{
	const std::string& typed = input().text();
	form.setText("message", typed.empty() ? text(text_placeholder) : typed);
	form.member("message")->color = typed.empty() ? placeholder_ink : ink;
	form.setText("letters", std::to_string(charactersOf(typed).size()) + "/" + std::to_string(input().limit));
}

void chooseType(ReportType type)
{
	report_type = type;
	const bool problem = type == ReportType::problem;
	form.setPicture("problem", problem ? "Check_on" : "Check_off");
	form.setPicture("suggestion", problem ? "Check_off" : "Check_on");
	form.show("data_goes_along", problem);
	form.show("ideas_are_welcome", !problem);
}

void turnToMessage()
{
	form->play("Timeline2");
	input().open();
}

void turnBack()
{
	form->play("Timeline1");
	input().close();
}

void closeForm()
{
	if (!form)
		return;
	input().close();
	form.close();
}

// --- Sending.

WebForm reportOf(const std::string& message)
{
	WebForm report;
	report.texts = {{"type", std::to_string(static_cast<int>(report_type))},
		{"playerId", std::to_string(g_client.GetPlayerId())},
		{"detail",
			"[VERSION:" + std::to_string(SERVER_VERSION) + "]   [UUID=" + g_client.status.deviceUUID +
				"]   " + message}};
	if (report_type == ReportType::problem)
		report.files["local.data"] = LocalDB.wholeFile();
	return report;
}

void cancelUpload(int, Button*)
{
	CancelUploadBug();
	uploading.remove();
}

void showUploading()
{
	uploading.open(
		"Loading003", {.at = {}, .opening = "", .backKey = false, .height = PopupOptions::Height::overlays});
	if (!uploading)
		return;
	uploading.setText("words", text(text_sending));
	uploading.member("veil")->opacity = veil_opacity;
	uploading.member<Button>("close")->on_tap = cancelUpload;
}

void submit()
{
	const std::string message = input().text();
	if (message.empty() || message == text(text_placeholder))
		return showTip(text_nothing_typed);
	input().close();
	UploadReport(UpLoadUrl, reportOf(message));
	showUploading();
}

// A form that goes without a word reads as "sent". A letter that could not be sent stays, to be sent again.
void NotifyUploadResault(const Value::List& arguments)
{
	uploading.remove();
	const bool was_sent = arguments.empty() || arguments.front().boolean();
	was_sent ? closeForm() : showTip(text_not_sent);
}
}

void ShowBugFeedback(bool asSuggestion)
{
	form.open("Login_13", {.onClose = [] {}}); // the back key throws no letter away
	if (!form)
		return;
	input().touchable = false;
	input().on_change = mirrorMessage;
	mirrorMessage();
	showDetails();
	showSwitches();
	chooseType(asSuggestion ? ReportType::suggestion : ReportType::problem);
	form.show("back", !asSuggestion);
	if (asSuggestion)
		turnToMessage();
}

void loadFeedbackForm()
{
	form = {};
	uploading = {};
	declareVar("Login13_01", closeForm);
	declareVar("Login13_02", flipEffects);
	declareVar("Login13_03", flipMusic);
	declareVar("Login13_04", turnToMessage);
	declareVar("Login13_05", turnBack);
	declareVar("Login13_06", [] { chooseType(ReportType::problem); });
	declareVar("Login13_07", [] { chooseType(ReportType::suggestion); });
	declareVar("Login13_08", submit);
	declareVar("Login13_write", [] { input().open(); });
	declareVar("NotifyUploadResault", NotifyUploadResault);
}
