#include "engine/sound.h"

#include "core/clock.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cstdlib>

namespace
{
int voicesThatGoOn()
{
	int count = 0;
	for (int voice = 0; voice < Mix_AllocateChannels(-1); ++voice)
		count += Mix_Playing(voice) && Mix_FadingChannel(voice) == MIX_NO_FADING;
	return count;
}

void playTwice(const char* file)
{
	playEffect(file);
	advanceGameTime(0.1);
	playEffect(file);
}
}

TEST(Sound, OnlyALongEffectTakesThePlaceOfItself)
{
	setenv("SDL_AUDIODRIVER", "dummy", 1);
	openAudioDevice();
	playTwice("QV_remove4.mp3");
	EXPECT_EQ(voicesThatGoOn(), 1);
	playTwice("QV_remove1.mp3");
	EXPECT_EQ(voicesThatGoOn(), 1 + 2);
	stopEffects();
}
