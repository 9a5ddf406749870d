#include "engine/sound.h"

#include "core/assets.h"
#include "core/clock.h"
#include "core/log.h"
#include "engine/limiter.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <map>
#include <memory>
#include <utility>

namespace
{
constexpr int rate = 44100;
constexpr int buffer = 1024;           // 23 ms: a touch is answered at once
constexpr int voices = 32;             // effects at the same time
constexpr double crowd_time = 0.025;   // s in which the same effect counts as played together
constexpr int crowd = 2;               // so many are heard of ten pieces that burst together
constexpr float second_pitch = 1.006f; // the second differs a little from the first, but stays in tune
constexpr std::size_t kept_bytes = 24u << 20;
constexpr std::size_t heard_at_most = 1000; // when nobody asks

struct FreeChunk
{
	void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); } // stops it first, should it still play
};

struct Recording // as the loudspeaker wants it: two sides, 16 bits
{
	std::vector<std::int16_t> samples;
	std::unique_ptr<Mix_Chunk, FreeChunk> chunk; // plays the samples, and so goes before them
	double last_played = 0;
};

struct Effect
{
	double last_time = -1;
	int together = 0;
	std::map<int, Recording> at_pitch; // thousandths
};

bool is_open = false;
Limiter limiter; // the loudspeaker's thread alone uses it
Mix_Music* music = nullptr;
std::string music_file;
bool music_paused = false;
float effect_volume = 1;
std::map<std::string, Effect, std::less<>> effects;
std::vector<std::string> heard;

std::filesystem::path soundFile(std::string_view name)
{
	const std::string_view plain =
		name.find("..") == std::string_view::npos && !name.starts_with('/') ? name : std::string_view();
	return assetFile("sounds") / plain;
}

bool soundExists(std::string_view name)
{
	std::error_code failed;
	if (!name.empty() && std::filesystem::is_regular_file(soundFile(name), failed))
		return true;
	logMissing("sound", name);
	return false;
}

void hear(std::string_view file)
{
	if (heard.size() >= heard_at_most)
		heard.erase(heard.begin(), heard.begin() + heard_at_most / 2);
	heard.emplace_back(file);
}

// Faster is higher, as with a tape.
std::vector<std::int16_t> atPitch(const std::vector<std::int16_t>& samples, float pitch)
{
	const std::size_t length = samples.size() / 2;
	const auto new_length = static_cast<std::size_t>(static_cast<float>(length) / pitch);
	std::vector<std::int16_t> result(new_length * 2);
	for (std::size_t i = 0; i < new_length; ++i)
	{
		const double place = static_cast<double>(i) * static_cast<double>(pitch);
		const std::size_t from = std::min(static_cast<std::size_t>(place), length - 1);
		const std::size_t to = std::min(from + 1, length - 1);
		const double part = place - std::floor(place);
		for (std::size_t side = 0; side < 2; ++side)
			result[i * 2 + side] = static_cast<std::int16_t>(
				samples[from * 2 + side] * (1 - part) + samples[to * 2 + side] * part);
	}
	return result;
}

void finish(Recording& recording)
{
	recording.chunk.reset(Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(recording.samples.data()),
		static_cast<Uint32>(recording.samples.size() * sizeof(std::int16_t))));
}

const Recording* original(std::string_view file, Effect& effect)
{
	const auto [place, is_new] = effect.at_pitch.try_emplace(1000);
	Recording& recording = place->second;
	if (is_new)
		if (Mix_Chunk* read = Mix_LoadWAV(soundFile(file).c_str()))
		{
			recording.samples.resize(read->alen / (2 * sizeof(std::int16_t)) * 2);
			std::memcpy(
				recording.samples.data(), read->abuf, recording.samples.size() * sizeof(std::int16_t));
			Mix_FreeChunk(read);
			if (!recording.samples.empty())
				finish(recording);
		}
	if (!recording.chunk && is_new)
		logerror("cannot play", file, Mix_GetError());
	return recording.chunk ? &recording : nullptr;
}

// Frees copies at other pitches when all sounds together are too large, the one heard longest ago first.
void keepFewVariants()
{
	while (true)
	{
		std::size_t bytes = 0;
		Effect* owner = nullptr;
		int oldest = 0;
		double oldest_time = gameTime();
		for (auto& [name, effect] : effects)
			for (auto& [pitch, recording] : effect.at_pitch)
			{
				bytes += recording.samples.size() * sizeof(std::int16_t);
				if (pitch != 1000 && recording.last_played < oldest_time)
				{
					owner = &effect;
					oldest = pitch;
					oldest_time = recording.last_played;
				}
			}
		if (bytes < kept_bytes || !owner)
			return;
		owner->at_pitch.erase(oldest);
	}
}

void play(std::string_view file, Effect& effect, float pitch)
{
	const Recording* plain = original(file, effect);
	if (!plain)
		return;
	const int thousandths = static_cast<int>(std::lround(std::clamp(pitch, 0.25f, 4.0f) * 1000));
	const auto [place, is_new] = effect.at_pitch.try_emplace(thousandths);
	Recording& recording = place->second;
	recording.last_played = gameTime();
	if (is_new)
	{
		recording.samples = atPitch(plain->samples, static_cast<float>(thousandths) / 1000);
		finish(recording);
		keepFewVariants();
	}
	if (Mix_PlayChannel(-1, recording.chunk.get(), 0) >= 0)
		return;
	Mix_HaltChannel(Mix_GroupOldest(-1));
	Mix_PlayChannel(-1, recording.chunk.get(), 0);
}

int mixerVolume(float volume)
{
	return static_cast<int>(std::lround(volume * MIX_MAX_VOLUME / Limiter::headroom));
}

void finishMix(void*, Uint8* mixed, int bytes)
{
	limiter.pass(
		{reinterpret_cast<std::int16_t*>(mixed), static_cast<std::size_t>(bytes) / sizeof(std::int16_t)});
}

void dropMusic()
{
	if (music)
	{
		Mix_HaltMusic();
		Mix_FreeMusic(music);
		music = nullptr;
	}
}

void startMusic()
{
	music = Mix_LoadMUS(soundFile(music_file).c_str());
	if (!music || Mix_PlayMusic(music, -1) != 0)
		logerror("cannot play", music_file, Mix_GetError());
	else if (music_paused)
		Mix_PauseMusic();
}
}

void playMusic(std::string_view file)
{
	if (file == music_file)
		return resumeMusic();
	if (!soundExists(file))
		return;
	dropMusic();
	music_file = file;
	music_paused = false;
	hear(file);
	if (is_open)
		startMusic();
}

void pauseMusic()
{
	music_paused = !music_file.empty();
	if (is_open)
		Mix_PauseMusic();
}

void resumeMusic()
{
	music_paused = false;
	if (is_open)
		Mix_ResumeMusic();
}

bool isMusicPaused()
{
	return music_paused;
}

void stopMusic()
{
	dropMusic();
	music_file.clear();
	music_paused = false;
}

const std::string& musicPlaying()
{
	return music_file;
}

void playEffect(std::string_view file, float pitch)
{
	auto found = effects.find(file);
	if (found == effects.end())
	{
		if (!soundExists(file))
			return;
		found = effects.try_emplace(std::string(file)).first;
	}
	hear(file);
	if (!is_open)
		return;
	Effect& effect = found->second;
	const double since = gameTime() - effect.last_time;
	effect.together = since < crowd_time ? effect.together + 1 : 0;
	if (effect.together >= crowd)
		return;
	effect.last_time = gameTime();
	play(file, effect, effect.together > 0 ? pitch * second_pitch : pitch);
}

void fadeOutEffect(std::string_view file, float seconds)
{
	const auto found = effects.find(file);
	if (!is_open || found == effects.end())
		return;
	for (const auto& [pitch, recording] : found->second.at_pitch)
		for (int voice = 0; voice < voices; ++voice)
			if (Mix_GetChunk(voice) == recording.chunk.get())
				Mix_FadeOutChannel(voice, static_cast<int>(seconds * 1000));
}

void stopEffects()
{
	if (is_open)
		Mix_HaltChannel(-1);
}

void pauseEffects()
{
	if (is_open)
		Mix_Pause(-1);
}

void resumeEffects()
{
	if (is_open)
		Mix_Resume(-1);
}

void setEffectVolume(float volume)
{
	effect_volume = std::clamp(volume, 0.0f, 1.0f);
	if (is_open)
		Mix_Volume(-1, mixerVolume(effect_volume));
}

std::vector<std::string> soundsHeard()
{
	return std::exchange(heard, {});
}

void openAudioDevice()
{
	if (is_open)
		return;
	if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
		Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, buffer, nullptr, 0) != 0)
	{
		force_print("The game plays on in silence:", SDL_GetError());
		return;
	}
	is_open = true;
	Mix_AllocateChannels(voices);
	Mix_VolumeMusic(mixerVolume(1));
	Mix_SetPostMix(finishMix, nullptr);
	setEffectVolume(effect_volume);
	if (!music_file.empty())
		startMusic();
}
