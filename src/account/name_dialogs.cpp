#include "account/name_dialogs.h"

#include "account/names.h"
#include "core/chance.h"
#include "engine/scene/widgets.h"
#include "engine/text/text_field.h"
#include "player/client.h"
#include "player/player.h"
#include "rules/protocol/names.h"
#include "runtime/names.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

#include <string_view>

namespace
{
constexpr int faces = 6;
constexpr int mark_tag = 3; // of a face that is chosen
constexpr std::string_view forbidden = "\\'\")(=%";

Popup name_dialog;
Popup face_dialog;
std::int64_t chosen_face = 1;

playerBase& profile()
{
	return g_client.player->mPlayerBase;
}

// --- the name ---

void showFace(std::int64_t face)
{
	if (const std::string frame = getSysytemAvatarSpriteFrameWithIndex(face); !frame.empty())
		name_dialog.setPicture("imgAvatar", frame);
}

void closeNameDialog()
{
	name_dialog.close();
	setNameCallback3.callAndClear();
}

std::string forbiddenList()
{
	std::string list;
	for (const char letter : forbidden)
		list += (list.empty() ? "" : ",") + std::string(1, letter);
	return list;
}

// What is wrong with a name; nothing when it can be taken.
std::string complaintAbout(const std::string& name)
{
	if (name.empty())
		return text(162);
	if (CheckIsBadWords(name))
		return text(163);
	if (name.find_first_of(forbidden) != std::string::npos)
		return text(164) + forbiddenList();
	if (name.size() > longest_name)
		return "name is too long!";
	return checkUtfBytes(name) ? text(164) : "";
}

void sendName()
{
	const auto* field = name_dialog.member<TextField>("iptName");
	if (!field)
		return;
	const std::string name(withoutBlankEnds(field->text()));
	if (const std::string complaint = complaintAbout(name); !complaint.empty())
		return showTip(complaint, TipColor::grey);
	profile().sendSetPlayerName(name); // closes the dialog
	setNameCallback3.callAndClear();
}

void sayWhetherFull(bool is_full)
{
	name_dialog.show("full", is_full);
	name_dialog.show("who_sees_it", !is_full);
}

void fillNameDialog()
{
	nameNewPlayer();
	if (auto* field = name_dialog.member<TextField>("iptName"))
	{
		field->byte_limit = longest_name;
		field->on_change = [] { sayWhetherFull(false); };
		field->on_full = [] { sayWhetherFull(true); };
		const std::string name = profile().GetPlayerName();
		field->setText(name.empty() ? text(text_new_player) : name);
	}
	showFace(profile().GetFaceImage());
	setNameCallback2.set(name_dialog, [](const std::string&) { name_dialog.close(); });
	setFaceImageCallback2.set(name_dialog, showFace);
}

// --- the face ---

void markFace(std::int64_t face)
{
	Node* slots = face_dialog.member("faces");
	for (int slot = 1; slots && slot <= faces; ++slot)
		if (Node* mark = slots->path({slot, mark_tag}))
			mark->visible = slot == face;
}

void fillFaceDialog()
{
	const std::int64_t present = profile().GetFaceImage();
	chosen_face = present > 0 ? present : 1;
	markFace(present);
	setFaceImageCallback1.set(face_dialog, markFace);
}

void chooseFace(int, Button* button)
{
	const Node* slot = button->parent() ? button->parent()->parent() : nullptr;
	if (!slot)
		return;
	chosen_face = slot->tag;
	markFace(chosen_face);
}

void sendFace()
{
	profile().sendSetFaceImage(chosen_face);
	face_dialog.close();
}
}

void nameNewPlayer()
{
	if (!profile().GetPlayerName().empty())
		return;
	profile().sendSetFaceImage(randomUpTo(faces));
	profile().sendSetPlayerName(GetRandomName());
}

void Login11_init(Node* scene)
{
	if (!g_client.player)
		return;
	name_dialog.open("Login_11",
		{.parent = scene ? scene->children().front().get() : nullptr, .onClose = closeNameDialog});
	if (name_dialog)
		fillNameDialog();
}

void Login12_init()
{
	if (!g_client.player)
		return;
	face_dialog.open("Login_12");
	if (face_dialog)
		fillFaceDialog();
}

void loadNameDialogs()
{
	name_dialog = {};
	face_dialog = {};
	declareVar("Login11_01", closeNameDialog);
	declareVar("Login11_02", sendName);
	declareVar("Login11_03", Login12_init);
	declareVar("Login12_01", [] { face_dialog.close(); });
	declareVar("Login12_02", sendFace);
	declareVar("Login12_03", chooseFace);
}
