#include "account/wait_screen.h"

#include "account/login_screen.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/account.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"

#include <utility>

namespace
{
constexpr float fade_seconds = 0.2f; // of what it lays over the river
constexpr float marker_below_bar = 3;
constexpr float marker_start = 5;

constexpr int first_step_text = 1211;
constexpr int last_login_step = 8;

struct WaitScreen
{
	Handle<Label> detail;
	Handle<ProgressBar> bar;
	Handle<Node> marker;
	float bar_left = 0, bar_right = 0;
};
WaitScreen wait_screen;

// The layout only marks where the bar goes.
void buildProgressBar(Node& download)
{
	Node* place = download.member("bar_place");
	if (!place)
		return;
	const auto bar = std::make_shared<ProgressBar>("Effect02_21");
	bar->anchor = place->anchor;
	bar->position = place->position;
	bar->scale = {place->scale.x, place->scale.x};
	const float width = place->size.width * place->scale.x;
	wait_screen.bar_left = place->position.x - width * place->anchor.x;
	wait_screen.bar_right = wait_screen.bar_left + width;
	download.addChild(bar, place->z());
	wait_screen.bar = bar.get();
	place->remove();

	const NodePtr marker = getLayoutNode(
		"Login_02.1", Point{wait_screen.bar_left + marker_start, bar->position.y - marker_below_bar});
	download.addChild(marker, 1);
	wait_screen.marker = marker;
}
}

void openWaitScreen(const std::string& detail)
{
	const NodePtr scene = getLayoutScene("Login_09");
	if (!scene)
		return;
	scene->name = "loginWaitScene";
	SceneTable.loginWaitScene = scene;
	pushScene(scene);
	sceneNewReplaceAdpat(*scene);

	Node& root = *scene->children().front();
	keepSwaying(root);
	wait_screen = {};
	wait_screen.detail = root.member<Label>("detail_text");
	if (wait_screen.detail)
		wait_screen.detail->setText(detail);
	setText(root, "percent", "0%");
	if (Node* download = root.member("download"))
	{
		buildProgressBar(*download);
		download->visible = false;
	}
	for (const char* part : {"veil", "detail", "download"})
		if (Node* node = memberOf(root, part))
			node->run(fadeTo(fade_seconds, std::exchange(node->opacity, 0)));
	lockLogin();
}

void makeRoomForNaming()
{
	if (!SceneTable.loginWaitScene)
		return;
	for (const char* part : {"detail", "logo"})
		if (Node* node = SceneTable.loginWaitScene->member(part))
			node->run(fadeTo(fade_seconds, 0));
}

void goToLoadingScene()
{
	openWaitScreen(text(first_step_text));
}

// A sign-in from inside the game has no such screen, and takes nothing off.
void takeWaitScreenOff()
{
	const Handle<Node> waits = std::exchange(SceneTable.loginWaitScene, nullptr);
	if (waits && runningScene().get() == waits.get())
		popScene();
}

void SetLoadingDetail(int step)
{
	const bool known = step >= 1 && step <= last_login_step;
	if (wait_screen.detail)
		wait_screen.detail->setText(known ? text(first_step_text + step - 1) : "error index");
}

void showDownloadOnWaitScreen(int percent, const std::string& countdown)
{
	if (!SceneTable.loginWaitScene || !wait_screen.bar || !wait_screen.marker)
		return;
	const Node& root = *SceneTable.loginWaitScene->children().front();
	show(root, "detail", false);
	show(root, "download");
	show(root, "percent", countdown.empty());
	show(root, "picture", countdown.empty());
	setText(root, "percent", std::to_string(percent) + "%");
	setText(root, "countdown", countdown);
	wait_screen.bar->setPercent(static_cast<float>(percent));
	const float way = (wait_screen.bar_right - wait_screen.bar_left) * static_cast<float>(percent) / 100;
	wait_screen.marker->position.x = wait_screen.bar_left + way + marker_start;
}
