// No advertiser can be reached from a desktop, so it shows a short clip of the game's own, marked as a trial.
// One plays at a time. Its end is told to "videoAdFinished", or to "videoAdLeft" when it was not watched.
#pragma once

#include <functional>

// The callbacks that the game gives to the video player.
struct VideoScreen
{
	std::function<void()> show_clip; // which ends in `clipHasEnded`
	std::function<void()> show_banner;
};
void openVideoPlayer(VideoScreen screen);

void clipHasEnded(bool watched);

enum class VideoAnswer
{
	ask, // the clip plays
	watched,
	left,
	none // there is no video to be had
};
void answerVideos(VideoAnswer answer); // for tests: how every video ends from now on
