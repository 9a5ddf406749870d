#include "runtime/ui/sharing.h"

#include "core/steps.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "engine/screen.h"
#include "phone/phone.h"
#include "runtime/screens/account.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_title = 401;
constexpr int text_invitation = 402;
constexpr int card_depth = above_popups + 100; // also over what flies
constexpr int note_depth = 95;                 // on the scene itself, over its overlays
constexpr float note_height = 440;

Handle<Node> note;

void takeNoteOff()
{
	if (note)
		note->remove();
}

void forgetRunningShare()
{
	pveCheckViewTable.shareWeiXinCallBack.clear();
	pveCheckViewTable.shareFaceBookCallBack.clear();
	ActiveShareCallback.clear();
}

// When it fails there is no file: an older picture is never sent in its place.
void GameLayer_ScreenShoot(const std::filesystem::path& file)
{
	std::error_code ignored;
	std::filesystem::remove(file, ignored);
	closeTip();
	takeNoteOff();
	takePicture(file);
}
}

void startShare(const Share& share)
{
	forgetRunningShare();
	const std::filesystem::path file = phoneFolder() / share.file;
	if (Node* root = rootLayer(); root && share.card)
		root->addChild(share.card, card_depth);
	GameLayer_ScreenShoot(file);
	if (share.card)
		share.card->remove();
	const std::string title = share.title.empty() ? text(text_title) : share.title;
	const std::string words = share.words.empty() ? text(text_invitation) : share.words;
	after(0, appLifetime(), [=] { cShareToFacebook(title, words, "", file, 0); });
}

void startShare(const Share& share, const Lifetime& owner, std::function<void(std::int64_t code)> answered)
{
	startShare(share);
	ActiveShareCallback.set(owner,
		[&owner, answered = std::move(answered)](std::int64_t code)
		{
			ActiveShareCallback.clear();
			after(0, owner, [answered, code] { answered(code); });
		});
}

void showWherePictureIs(const std::filesystem::path& picture)
{
	const NodePtr scene = runningScene();
	if (!scene)
		return;
	takeNoteOff();
	const NodePtr slip =
		getLayoutNode("Share_note", Point{middle_of_screen.x, note_height + tallScreenMargin()});
	const std::filesystem::path folder = picture.parent_path();
	setText(*slip, "folder", (folder.parent_path().filename() / folder.filename()).string());
	slip->member<Sprite>("picture")->setFile(picture);
	const NodePtr layer = makeNode();
	layer->addChild(slip);
	fitToTallScreen(*layer);
	scene->addChild(layer, note_depth);
	note = layer;
	slip->play("pass", takeNoteOff);
}
