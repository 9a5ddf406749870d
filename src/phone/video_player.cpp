#include "phone/video_player.h"

#include "core/files.h"
#include "core/log.h"
#include "core/steps.h"
#include "phone/phone.h"

#include <utility>

namespace
{
constexpr const char* taken_file = "map_videos"; // their tags, one a line

VideoScreen screen;
VideoAnswer answer = VideoAnswer::ask;
bool playing = false;

std::string takenMapVideos()
{
	return readFile(phoneFolder() / taken_file).value_or("");
}
}

void openVideoPlayer(VideoScreen lent)
{
	screen = std::move(lent);
	playing = false;
}

void answerVideos(VideoAnswer from_now_on)
{
	answer = from_now_on;
}

int cVideoAdIsAdPlayable()
{
	return screen.show_clip && !playing && answer != VideoAnswer::none ? 0 : 1;
}

void cVideoAdPlayAd()
{
	if (cVideoAdIsAdPlayable() != 0)
		return;
	playing = true;
	if (answer == VideoAnswer::ask)
		screen.show_clip();
	else
		clipHasEnded(answer == VideoAnswer::watched);
}

void clipHasEnded(bool watched)
{
	after(0, appLifetime(),
		[watched]
		{
			if (std::exchange(playing, false))
				answerGame(watched ? "videoAdFinished" : "videoAdLeft", {});
		});
}

void cShowAds()
{
	dlog("a trial advertisement passes by");
	if (screen.show_banner)
		screen.show_banner();
}

void setMapVedioOpen(int tag)
{
	replaceFile(phoneFolder() / taken_file, takenMapVideos() + std::to_string(tag) + '\n');
}

bool isMapVideoTaken(int tag)
{
	return ('\n' + takenMapVideos()).find('\n' + std::to_string(tag) + '\n') != std::string::npos;
}
