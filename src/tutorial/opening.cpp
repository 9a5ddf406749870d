// How the game begins for somebody who has not won the first level yet: a name, four scenes that tell why we
// are on this river, and then that level. The settings show the scenes again; then they end on the map.
#include "core/chance.h"
#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/scenes.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "player/client.h"
#include "player/link/link.h"
#include "player/player.h"
#include "rules/levels/level_results.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/tutorial.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/coming_screens.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"
#include "tutorial/guide.h"
#include "tutorial/mask.h"
#include "tutorial/tutorial.h"

#include <array>

namespace
{
constexpr int last_scene = 4;
constexpr double boat_appears = 14.0 / 3; // seconds into the last scene
constexpr std::array scene_tunes{
	"Story_evening.mp3", "Story_storm.mp3", "Story_morning.mp3", "Story_lotus.mp3"};
constexpr const char* boat_tune = "Story_boat.mp3";
constexpr double tune_begins = 0.02; // seconds into its scene, once the first picture is drawn
constexpr const char* naming_step = "0";
constexpr const char* first_lesson = "101";

constexpr int first_net_tip = 78;
constexpr int net_tips = 5;

enum class Showing
{
	nothing,
	first_run, // from the question for a name until the first level
	review,
};

struct Sequence
{
	Showing cgMode = Showing::nothing;
	std::int64_t newcomer = 0; // the account that was asked for a name
	int CGIndex = 1;           // the scene that comes next
	bool cgTapLocked = true;
	bool isSendBattle = false;
};
Sequence story;

// --- Where the story ends.

bool startFirstLevel()
{
	gui27_Table.wayPoint = MIN_MAPID;
	gui27_Table.canTouch = true;
	return GetBasicInfo().hasStamina(level_start_stamina, wallSeconds()) &&
		bookLevelStart({.level = MIN_MAPID, .offers = false});
}

void endStory(bool leads_to_level)
{
	story.cgTapLocked = true;
	stopEffects(); // its tune would play on into the next one
	story.cgMode = Showing::nothing;
	story.isSendBattle = leads_to_level && startFirstLevel();
	if (story.isSendBattle)
		return;
	openFirstPlace();
	battlePlaySound(Sound::resume);
}

// --- The scenes. What one waits for goes with it.

void goOn();

bool tapScene(const Touch&)
{
	if (!story.cgTapLocked)
		goOn();
	return true;
}

// Each plays once, as an effect, but it is music: it needs both switches.
void playTune(const Node& scene, const char* tune)
{
	if (GetIsMusicOn())
		after(tune_begins, scene.lifetime(), [tune] { battlePlaySound(Sound::effect, tune); });
}

void showBoat(Node& root)
{
	Node* second_part = root.member("second_part");
	if (!second_part)
		return;
	second_part->visible = true;
	second_part->children().front()->play("Timeline1");
	playTune(root, boat_tune);
}

std::string sceneLayout(int number)
{
	return "CG0" + std::to_string(number);
}

bool showScene(int number)
{
	const std::string layout = sceneLayout(number);
	const NodePtr scene = getLayoutScene(layout);
	if (!scene)
		return false;
	scene->name = layout;
	Node& root = *scene->children().front();
	root.play("Timeline1");
	root.setTouch({.priority = popup_priority, .began = tapScene});
	const double cgDuration = root.timelineLength("Timeline1");
	if (number == 1)
		battlePlaySound(Sound::pause);
	if (number < last_scene)
	{
		after(cgDuration, root.lifetime(), goOn);
	}
	else
	{
		after(boat_appears, root.lifetime(), [&root] { showBoat(root); });
		after(cgDuration, root.lifetime(), [] { story.cgTapLocked = false; });
	}
	sceneNewReplaceAdpat(*scene);
	replaceScene(scene);
	playTune(root, scene_tunes[static_cast<std::size_t>(number - 1)]);
	keepReady(root.lifetime(), [&root] { prepareToDraw(root); }); // much comes in later
	if (number < last_scene)
		keepLayoutReady(root.lifetime(), sceneLayout(number + 1));
	else if (story.cgMode == Showing::first_run)
		keepLevelReady(root.lifetime(), MIN_MAPID);
	else
		keepMapReady(root.lifetime());
	return true;
}

void goOn()
{
	if (story.isSendBattle || story.cgMode == Showing::nothing)
		return;
	if (story.CGIndex > last_scene || !showScene(story.CGIndex++))
		endStory(story.cgMode == Showing::first_run);
}

void skipStory()
{
	story.CGIndex = last_scene + 1;
	goOn();
}

// --- The name.

void CGAnimation()
{
	story.cgMode = Showing::first_run;
	goOn();
}

void goOnWithName()
{
	endGuide();
	SetRookieStep2(first_lesson);
	CGAnimation();
}

// Only this opening of the dialog leads into the story: a later change of the name doesn't.
void askForName()
{
	ResetCGAnimation();
	story.cgMode = Showing::first_run;
	story.newcomer = g_client.getAccountId();
	setNameCallback3.set(guideRootLayer()->lifetime(), goOnWithName);
	Login11_init(SceneTable.loginWaitScene.get());
	keepLayoutReady(guideRootLayer()->lifetime(), sceneLayout(1));
}
}

bool beginFirstRun()
{
	// A player further down the river knows the game, whatever the record says of lessons.
	continueTutorial(getFirstMaxMapID() > MIN_MAPID ? MIN_MAPID : GetBasicInfo().unit.RookieStep);
	return RookieGuider2(naming_step);
}

bool breakOffFirstRun()
{
	const bool knows_the_river = getFirstMaxMapID() > MIN_MAPID || g_client.getAccountId() != story.newcomer;
	if (story.cgMode != Showing::first_run || !knows_the_river)
		return false;
	endGuide(); // a name that is still typed there leads nowhere
	SetRookieStep2(first_lesson);
	endStory(false);
	return true;
}

void ResetCGAnimation()
{
	story = {};
}

void ReviewCGAnimation()
{
	story.cgMode = Showing::review;
	goOn();
}

std::string GetNetTipWords()
{
	return text(first_net_tip + static_cast<int>(randomUpTo(net_tips)) - 1);
}

void loadOpening()
{
	ResetCGAnimation();
	addSteps({{.id = naming_step, .mask = Mask::clear, .also = askForName}});
	declareVar("MenuCG23_01", skipStory);
}
