#include "runtime/ui/scenes.h"

#include "core/log.h"
#include "engine/draw/pictures.h"
#include "engine/scene/scenes.h"
#include "runtime/state/tables.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"

std::string_view g_CurrMusicFileName;

namespace
{
struct SceneFile
{
	std::string_view name, layout, music;
	Handle<Node> SceneSlots::* slot; // none: no other screen looks for it
	NodePtr KeptScenes::* kept;      // none: built anew each time
};
constexpr std::string_view level_music = "QOVA_Title2.mp3";
constexpr SceneFile scene_files[] = {
	{"loadScene", "Login_02", "QOVA_Title1.mp3", &SceneSlots::loadScene, nullptr},
	{"gateScene", "Gui27", "QOVA_Title1.mp3", &SceneSlots::gateScene, &KeptScenes::gateScene},
	{"fightScene", "Gui17", level_music, &SceneSlots::fightScene, &KeptScenes::fightScene},
	{"cardsScene", "Cards_pond", "QOVA_Title1.mp3", nullptr, nullptr},
	{"itemsScene", "Cards_treasury", "QOVA_Title1.mp3", nullptr, nullptr},
};

const SceneFile* findScene(std::string_view name)
{
	for (const SceneFile& file : scene_files)
		if (file.name == name)
			return &file;
	return nullptr;
}

NodePtr newScene(const SceneFile& file)
{
	const NodePtr scene = file.kept ? PreLoadingGlobalResource.*file.kept : getLayoutScene(file.layout);
	if (!scene)
		return nullptr;
	scene->name = file.name;
	if (!file.kept)
		sceneNewReplaceAdpat(*scene);
	return scene;
}

// Compared with what a switch started, not with what plays: the map keeps a level's tune that the player has
// switched on there. A level always has its own, also when the map's was switched on in the meantime.
void startMusic(std::string_view music)
{
	if (!GetIsMusicOn() || (music == g_CurrMusicFileName && music != level_music))
		return;
	battlePlaySound(Sound::music, music);
	g_CurrMusicFileName = music;
}
}

void switchScene(std::string_view name, std::function<void(Node& scene)> completion)
{
	const SceneFile* file = findScene(name);
	if (!file)
		return logMissing("scene", name);
	const NodePtr scene = newScene(*file);
	if (!scene)
		return logerror("this scene has not been built:", name);
	startMusic(file->music);
	SceneTable.loadScene = nullptr;
	SceneTable.loginWaitScene = nullptr;
	if (file->slot)
		SceneTable.*file->slot = scene;
	replaceScene(scene);
	forgetUnusedPictures();
	if (completion)
		completion(*scene);
}

void forgetMusic()
{
	g_CurrMusicFileName = "";
}
