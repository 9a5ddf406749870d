// One piece of music that loops, and any number of short effects. Files lie in assets/sounds/. A missing file
// is told to the log and nothing else happens. Who may be heard is not decided here: see battlePlaySound.
#pragma once

#include <string>
#include <string_view>
#include <vector>

void playMusic(std::string_view file); // goes on when the same file is playing already
void pauseMusic();
void resumeMusic();
void stopMusic();
const std::string& musicPlaying(); // "" when there is none; a paused one counts
bool isMusicPaused();

// `pitch` 1 is the sound as it is. A sound that repeats within a moment varies its pitch a little by itself.
void playEffect(std::string_view file, float pitch = 1);
void stopEffects();
void setEffectVolume(float volume); // 0 .. 1, for all effects

// What has been heard since the last call, also without a loudspeaker.
std::vector<std::string> soundsHeard();

void openLoudspeaker(); // without it, the game plays on in silence
void closeLoudspeaker();
