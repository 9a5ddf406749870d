// One piece of music that loops, and any number of short effects. Files lie in assets/sounds/. A missing file
// is only logged. The player's sound switches are applied elsewhere: see battlePlaySound.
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

// `pitch` 1 is the sound as it is, 2 an octave higher and twice as fast.
void playEffect(std::string_view file, float pitch = 1);
void fadeOutEffect(std::string_view file, float seconds); // where it plays now; the next one is loud again
void stopEffects();
void pauseEffects(); // those that play now; they go on where they were
void resumeEffects();
void setEffectVolume(float volume); // 0 .. 1, for all effects

// For tests: the sounds played since the last call, also without an audio device.
std::vector<std::string> soundsHeard();

void openAudioDevice(); // without it, the game plays on in silence
