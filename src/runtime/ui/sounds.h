// The player's two sound switches. The music and effects that screens ask for pass here. Buttons and
// timelines play their sounds themselves, so switching effects off also sets the volume of all effects to 0.
#pragma once

#include <string_view>

enum class Sound
{
	silence, // music and effects end, whatever the switches say
	music,   // loops, in place of the present one
	effect,
	resume, // the paused music
	pause
};
void battlePlaySound(Sound kind, std::string_view file = "", float pitch = 1);

// The player's switches; each is read anew every time.
constexpr const char* music_switch = "isMusicOn";
constexpr const char* effect_switch = "isEffectOn";
constexpr const char* energy_switch = "isEnergyOn"; // a notification when energy is full again
constexpr const char* notify_switch = "isNofityOn"; // shown by the settings; nothing changes it

bool GetIsMusicOn();
bool GetIsEffectOn();
bool GetIsEnergyOn();
bool flipSwitch(const char* key); // toggles and saves the switch; returns its new value
