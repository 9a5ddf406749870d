#include "runtime/ui/sounds.h"

#include "board/game.h"
#include "engine/settings.h"
#include "engine/sound.h"

void battlePlaySound(Sound kind, std::string_view file, float pitch)
{
	switch (kind)
	{
	case Sound::music:
		if (GetIsMusicOn())
			playMusic(file);
		return;
	case Sound::effect:
		if (GetIsEffectOn())
			playEffect(file, pitch);
		return;
	case Sound::resume:
		if (GetIsMusicOn())
			resumeMusic();
		return;
	case Sound::pause:
		if (GetIsMusicOn())
			pauseMusic();
		return;
	case Sound::silence:
		stopMusic();
		stopEffects();
	}
}

void battlePlaySound(int kind, const char* file)
{
	const bool known = kind >= static_cast<int>(Sound::silence) && kind <= static_cast<int>(Sound::pause);
	battlePlaySound(known ? static_cast<Sound>(kind) : Sound::silence, file);
}

bool GetIsMusicOn()
{
	return settingBool(music_switch, true);
}

bool GetIsEffectOn()
{
	return settingBool(effect_switch, true);
}

bool GetIsEnergyOn()
{
	return settingBool(energy_switch, true);
}

bool flipSwitch(const char* key)
{
	const bool on = !settingBool(key, true);
	setSetting(key, on);
	saveSettings();
	setEffectVolume(GetIsEffectOn() ? 1 : 0); // buttons click by themselves
	return on;
}
