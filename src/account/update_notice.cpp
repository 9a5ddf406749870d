// The notice that there is a newer app: a poster with the server's picture and words, and a way to the store.
#include "account/update_screens.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "phone/web.h"
#include "player/news/version_check.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/screens/updates.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/battle_table.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/long_text.h"

#include <algorithm>

namespace
{
constexpr Size poster{406, 475}; // pixels of the server's picture, from its upper left corner
constexpr int looks = 2;
constexpr int lowest_note = 50;   // percent; less would hold no two lines
constexpr int highest_note = 200; // more would leave the poster

Popup notice;

void showPicture(const std::filesystem::path& file)
{
	auto* picture = notice.member<Sprite>("picture");
	if (!picture || file.empty() || !picture->setFile(file))
		return;
	const Size box = picture->size;
	const Size whole = frameSize(picture->frame());
	const Size seen{std::min(whole.width, poster.width), std::min(whole.height, poster.height)};
	picture->setPart(Rect{0, whole.height - seen.height, seen.width, seen.height});
	picture->size = box;
	picture->visible = true;
	notice.show("own_art", false);
}

void showButtons(int mode)
{
	if (mode != notice_mode::friendly && mode != notice_mode::urgent)
		return;
	notice.show("update", false);
	notice.show("later", false);
	notice.show(mode == notice_mode::urgent ? "update_now" : "understood");
}

void makeRoomForNote(float share)
{
	notice.show("note_ground");
	notice.member("note_ground")->scale.y = share;
	notice.member("note")->size.height *= share;
}

void showUpdateTips(Node* parent, const VersionNotice& news)
{
	notice.open("Login_08", {.parent = parent, .backKey = false});
	if (!notice)
		return;
	if (Node* ornament = notice.member("ornament"))
		ornament->play("Timeline" + std::to_string(news.type >= 1 && news.type <= looks ? news.type : 1));
	if (news.announcementHeight > 0)
		makeRoomForNote(
			static_cast<float>(std::clamp(news.announcementHeight, lowest_note, highest_note)) / 100);
	showPicture(news.fullpath);
	showButtons(news.warn);
	setLongText(notice, "note", news.announcement);
	RefreshUpLoadNewView();
}

void openStorePage()
{
	if (TARGET_PLATFORM_ID != PLATFORM_ANDROID)
		return open_App_Store(own_store_id);
	openAppPage();
}
}

void checkUpdateAndShowTip(Node* parent)
{
	if (checkUpdateData.warn == notice_mode::none || checkUpdateData.warn == notice_mode::on_demand)
		return;
	haveShowUpdateTip = true;
	showUpdateTips(parent, checkUpdateData);
}

void showNoticeIfItsTime()
{
	if (haveShowUpdateTip || sceneChangeWaits()) // the next screen asks by itself
		return;
	if (gui27_Table.gameLayer)
		whenMapIsFree(
			[]
			{
				if (!haveShowUpdateTip)
					checkUpdateAndShowTip(gui27_Table.gameLayer.get());
			});
	else if (checkUpdateData.warn == notice_mode::urgent && isEnterGameScene && !gui17_Table.gameLayer)
		checkUpdateAndShowTip();
}

// A notice without words of its own shows the big announcement.
void RefreshUpLoadNewView()
{
	if (checkUpdateData.announcement.empty())
		setLongText(
			notice, "note", bigAnnouncementText(BIG_ANNOUNCEMENT, SERVER_VERSION, NEW_SERVER_VERSION));
}

void openAppPage()
{
	cCallURL(checkUpdateData.clientUpdateURL.empty() ? storePageAddress() : checkUpdateData.clientUpdateURL);
}

void loadUpdateNotice()
{
	notice = {};
	declareVar("Login_0801", openStorePage);
	declareVar("Login_0802", [] { notice.close(); });
}
