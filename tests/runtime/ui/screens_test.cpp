// What every screen stands on: scene changes, toasts, modal layers, the back key, and a start that fails.
#include "account/network_overlays.h"
#include "core/callback_slot.h"
#include "core/steps.h"
#include "engine/frame_loop.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "engine/scene/touch.h"
#include "engine/scene/widgets.h"
#include "engine/screen.h"
#include "engine/settings.h"
#include "engine/sound.h"
#include "own_folder.h"
#include "phone/phone.h"
#include "runtime/names.h"
#include "runtime/state/map_table.h"
#include "runtime/state/tables.h"
#include "runtime/text/texts.h"
#include "runtime/ui/back_key.h"
#include "runtime/ui/exit_dialog.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/scenes.h"
#include "runtime/ui/screen_fit.h"
#include "runtime/ui/sounds.h"
#include "runtime/ui/tips.h"
#include "start_up.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace
{
constexpr double frame = 1.0 / 60;

struct Screens : testing::Test
{
	Screens()
	{
		openPhone({.folder = folder, .platform = PLATFORM_ANDROID, .debug = false, .answer = {}});
		loadTexts();
		bindLayouts();
		forgetNames();
		loadBackKey();
		isEnterGameScene = true;
		measureScreen();
		forgetMusic();
		scene->addChild(makeNode());
		runScene(scene);
		playFrame(frame);
	}
	~Screens() override
	{
		dropAllScenes();
		forgetAllSteps();
		forgetNames();
		PreLoadingGlobalResource = {};
		gui27_Table = {};
		ScriptExecError = false;
		setScreen(640, 960);
		std::filesystem::remove_all(folder);
	}

	Node& root() { return *scene->children().front(); }

	std::filesystem::path folder = ownFolder("lotus_screens");
	NodePtr scene = makeNode();
};

std::string happened;

NodePtr noisyScene(const std::string& name)
{
	const NodePtr scene = makeNode();
	scene->addChild(makeNode());
	scene->on_enter = [name] { happened += name + " enters, "; };
	scene->on_exit = [name] { happened += name + " leaves, "; };
	return scene;
}
}

TEST_F(Screens, ASwitchSetsTheNewSceneUpBeforeTheOldOneLeaves)
{
	happened.clear();
	PreLoadingGlobalResource.gateScene = noisyScene("map");
	PreLoadingGlobalResource.fightScene = noisyScene("level");
	switchScene("gateScene", [](Node&) { happened += "map is set up, "; });
	playFrame(frame);
	const NodePtr login = noisyScene("login");
	pushScene(login);
	SceneTable.loginWaitScene = login;
	playFrame(frame);
	happened.clear();

	switchScene("fightScene", [](Node&) { happened += "level is set up, "; });
	EXPECT_FALSE(SceneTable.loginWaitScene);
	EXPECT_EQ(runningScene(), login);
	playFrame(frame);
	EXPECT_EQ(happened, "level is set up, login leaves, level enters, ");
	EXPECT_EQ(pushedScenes(), 0);
	EXPECT_EQ(musicPlaying(), "QOVA_Title2.mp3");

	switchScene("gateScene");
	playFrame(frame);
	EXPECT_EQ(musicPlaying(), "QOVA_Title1.mp3");
	EXPECT_TRUE(SceneTable.fightScene);
}

// The player may switch the music off in one place and on in the other, where it begins with that one's tune.
TEST_F(Screens, ALevelHasItsOwnTuneWhereverTheMusicWasSwitchedOn)
{
	PreLoadingGlobalResource.gateScene = noisyScene("map");
	PreLoadingGlobalResource.fightScene = noisyScene("level");
	const auto goInSilence = [](const char* to)
	{
		setSetting(music_switch, false);
		switchScene(to);
		playFrame(frame);
		setSetting(music_switch, true);
	};
	switchScene("fightScene");
	playFrame(frame);
	goInSilence("gateScene");
	battlePlaySound(Sound::music, "QOVA_Title1.mp3");
	switchScene("fightScene");
	playFrame(frame);
	EXPECT_EQ(musicPlaying(), "QOVA_Title2.mp3");

	switchScene("gateScene");
	playFrame(frame);
	goInSilence("fightScene");
	battlePlaySound(Sound::music, "QOVA_Title2.mp3");
	switchScene("gateScene");
	playFrame(frame);
	EXPECT_EQ(musicPlaying(), "QOVA_Title2.mp3") << "the map keeps it";
}

TEST_F(Screens, EveryToastStaysForASecondOfItsOwn)
{
	const auto toasts = [this] { return scene->children().size() - 1; };
	closeTip();
	showTip("first", TipColor::grey);
	playQuickly(0.5);
	showTip("second");
	EXPECT_EQ(toasts(), 2u);
	playQuickly(0.6);
	EXPECT_EQ(toasts(), 1u);
	closeTip();
	EXPECT_EQ(toasts(), 0u);
	closeTip();
}

TEST_F(Screens, TheBackKeyClosesTheNewestDialogThatStillStands)
{
	std::string closed;
	const auto open = [&](const char* name)
	{
		const NodePtr dialog = makeNode();
		root().addChild(dialog);
		KeyCodeBack.push(*dialog,
			[&closed, name, node = dialog.get()]
			{
				closed += name;
				KeyCodeBack.remove(*node);
				KeyCodeBack.remove(*node); // a close function that runs twice takes only its own
			});
		return dialog;
	};
	open("a");
	open("b");
	open("c")->remove(); // gone without its close function, as when its scene changes
	OnKeyCodeBack();
	OnKeyCodeBack();
	EXPECT_EQ(closed, "ba");
	EXPECT_FALSE(CloseGameScene);

	loadNetworkOverlays();
	ShowNetWorking();
	OnKeyCodeBack();
	EXPECT_FALSE(CloseGameScene) << "nothing may open while the game waits for the network";
	CloseNetWorking();

	OnKeyCodeBack();
	EXPECT_TRUE(CloseGameScene);
	playQuickly(1);
	OnKeyCodeBack();
	OnKeyCodeBack(); // pressed once too often: the dialog doesn't come back
	playQuickly(1);
	EXPECT_FALSE(CloseGameScene);
}

TEST_F(Screens, PopupsLieInTheOrderOfTheirComingAndGoWithTheirParents)
{
	const NodePtr high = makeNode(), low = makeNode();
	root().addChild(high, 99);
	root().addChild(low, -5);
	const auto top = [] { return touchOwnerAt({1, 1}); };
	Popup first, second, mask, waiting, note;
	first.open("Parts", {.parent = high.get()});
	second.open("Parts", {.parent = low.get()});
	EXPECT_EQ(top(), second.layer());
	waiting.open(makeNode(), {.backKey = false, .height = PopupOptions::Height::overlays});
	mask.open(makeNode(), {.backKey = false});
	EXPECT_EQ(top(), waiting.layer()) << "also over what came later";
	waiting.remove();
	note.open(makeNode(), {.blocker = false, .backKey = false});
	EXPECT_EQ(top(), mask.layer());
	mask.remove();

	pushScene(makeNode());
	playFrame(frame);
	popScene();
	playFrame(frame);
	EXPECT_TRUE(second) << "its scene was only covered";

	OnKeyCodeBack();
	EXPECT_FALSE(second);
	second.setText("frame/title", "nobody reads this");
	playQuickly(1);
	EXPECT_EQ(top(), first.layer());
	high->remove();
	EXPECT_FALSE(first);
	EXPECT_EQ(top(), nullptr);

	const NodePtr kept = scene;
	replaceScene(makeNode());
	playFrame(frame);
	EXPECT_FALSE(note) << "a scene that is used again keeps no popup";
}

TEST_F(Screens, WhatIsBoundToAPopupEndsAsItBeginsToClose)
{
	std::string heard;
	CallbackSlot<> slot;
	const auto hear = [&heard](const char* what) { return [&heard, what] { heard += what; }; };
	Popup below, above;
	below.open(makeNode());
	above.open(makeNode());
	slot.set(below, hear("below "));
	slot.borrow(above, hear("above "));
	slot();
	after(0, above.lifetime(), hear("step "));
	above.close();
	slot();
	playQuickly(1);
	EXPECT_EQ(heard, "above below ");

	after(0, above.lifetime(), hear("late step "));
	slot.set(above, hear("late "));
	slot();
	playQuickly(1);
	EXPECT_EQ(heard, "above below below ") << "and a closed popup takes the slot from nobody";
}

// Otherwise the second click on a popup's cross would open whatever lies below it. The overlay that waits for
// an answer doesn't count: a player who answers one letter after another need not slow down.
TEST_F(Screens, ADoubleClickPressesNoButtonThatAPopupHasBroughtOrUncovered)
{
	const auto button = std::make_shared<Button>("Button_go.png");
	button->position = {160, 240};
	button->on_tap = [](int, Button*) { happened += "pressed "; };
	root().addChild(button);
	const auto click = [](const char* then)
	{
		happened += then;
		playQuickly(0.2);
		touchBegan(0, {160, 240});
		touchEnded(0, {160, 240});
	};
	happened.clear();
	Popup popup, wait;
	popup.open(makeNode());
	click("popup: ");
	popup.close();
	click("it has gone: ");
	click("once more: ");
	wait.open(makeNode(), {.backKey = false, .height = PopupOptions::Height::overlays});
	wait.remove();
	click("a wait has gone: ");
	EXPECT_EQ(happened, "popup: it has gone: once more: pressed a wait has gone: pressed ");
}

TEST_F(Screens, AModalLayerGoesUnderItsPanelAndOverEverythingElse)
{
	const auto button = [](const char* name)
	{
		auto made = std::make_shared<Button>("Button_go");
		made->position = {160, 240};
		made->handler_name = name;
		return made;
	};
	const auto behind = button("behind");
	const auto panel = button("panel");
	root().addChild(behind);
	root().addChild(panel);
	const auto owner = [] { return touchOwnerAt({160, 240}); };
	EXPECT_EQ(owner(), panel.get());
	Node& layer = showModulLayer(root(), panel.get());
	EXPECT_EQ(owner(), panel.get());
	panel->remove();
	EXPECT_EQ(owner(), &layer);
	layer.remove();
	EXPECT_EQ(owner(), behind.get());
}

TEST_F(Screens, ScenesKeepTheirShapeOnEveryWindow)
{
	const struct
	{
		int width, height;
		float scale, upper, lower;
		std::size_t children;
	} cases[] = {
		{640, 960, 1, 100, 7, 1}, {640, 1136, 480.f / 568, 144, -44, 1}, {768, 1024, 0.8889f, 100, 7, 3}};
	for (const auto& wanted : cases)
	{
		setScreen(wanted.width, wanted.height);
		measureScreen();
		const NodePtr fitted = makeNode();
		const NodePtr layer = makeNode();
		fitted->addChild(layer);
		layer->addChild(makeNode({0, 100}), 0, 1);
		layer->addChild(makeNode({0, 7}), 0, 3);
		sceneNewReplaceAdpat(*fitted);
		EXPECT_NEAR(fitted->scale.x * layer->scale.y, wanted.scale, 1e-4);
		EXPECT_NEAR(layer->child(1)->position.y, wanted.upper, 1e-3);
		EXPECT_NEAR(layer->child(3)->position.y, wanted.lower, 1e-3);
		EXPECT_EQ(fitted->children().size(), wanted.children);
		const Point middle = layer->toScreen()({160, 240});
		EXPECT_NEAR(middle.x, 160, 1e-3);
		EXPECT_NEAR(middle.y, 240, 1e-3);
	}
}

TEST_F(Screens, AGameWithABrokenModuleOffersOnlyToQuit)
{
	dropAllScenes();
	const Module core[] = {{"broken", [] { throw std::runtime_error("damaged"); }},
		{"broken too", [] { throw std::runtime_error("damaged"); }}};
	loadModules(core);
	playFrame(frame);
	const NodePtr notice_scene = runningScene();
	ASSERT_TRUE(notice_scene);
	const auto& notices = notice_scene->children().front()->children();
	ASSERT_EQ(notices.size(), 1u);
	auto* quit = notices.front()->member<Button>("quit");
	ASSERT_TRUE(quit);
	EXPECT_FALSE(appIsLeaving());
	quit->tap();
	EXPECT_TRUE(appIsLeaving());
}

TEST_F(Screens, AMaskKeyRemovesItsChildWhenTheDefaultTimelineHasRun)
{
	defineLayout("Masked", R"({"nodes": [{"tag": 12}, {"tag": 3}], "timelines": {"Default Timeline":
		{"length": 1, "calls": [[0, "$12Z1"], [0.1, "$3"], [0.2, "$7Z1"], [0.3, "@3Z1"], [0.4, "&3Z1"], [0.5, "3Z1"]]}}})");
	const NodePtr layer = getLayoutNode("Masked");
	root().addChild(layer);
	playQuickly(0.9);
	EXPECT_TRUE(layer->child(12));
	playQuickly(0.2);
	EXPECT_FALSE(layer->child(12));
	EXPECT_TRUE(layer->child(3)) << "no key names it as a mask";
}
