#include "rewards/trial_video.h"

#include "core/steps.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "phone/video_player.h"
#include "runtime/names.h"
#include "runtime/screens/rewards.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"

namespace
{
constexpr int clip_seconds = 8;
constexpr int over_overlays = 95;       // a depth on the scene
constexpr Point banner_place{160, 462}; // at the upper edge: below, panels have their buttons

Popup clip;
int seconds_left = 0;

void countDown()
{
	clip.setNumber("seconds", --seconds_left);
	if (seconds_left == 0)
		clip.close();
}

void showClip()
{
	clip.open("TrialVideo", {.height = PopupOptions::Height::overlays});
	if (!clip)
		return clipHasEnded(false);
	clip.layer()->setZ(over_overlays);
	clip->on_exit = [] { clipHasEnded(seconds_left == 0); }; // also when its scene goes under it
	seconds_left = clip_seconds;
	clip.setNumber("seconds", seconds_left);
	clip.member<ProgressBar>("progress")->runTo(clip_seconds, 100);
	every(1, clip.lifetime(), countDown);
}

void showBanner()
{
	Node* root = rootLayer();
	if (!root)
		return;
	const NodePtr banner = getLayoutNode("TrialBanner", banner_place + Point{0, tallScreenMargin()});
	root->addChild(banner, above_popups);
	removeNodeWhenActionEnd(*banner);
}
}

bool isVideoPlaying()
{
	return clip.isOpen();
}

void loadTrialVideo()
{
	clip = {};
	declareVar("TrialVideo_leave", [] { clip.close(); });
	openVideoPlayer({.show_clip = showClip, .show_banner = showBanner});
}
