#include "engine/scene/layout.h"
#include "engine/scene/widgets.h"
#include "engine/sound.h"
#include "engine/stage.h"
#include "engine/text/text_field.h"

#include "core/log.h"

#include <gtest/gtest-spi.h>

namespace
{
struct LayoutTest : Stage
{
	LayoutTest()
	{
		soundsHeard();
		defineLayout("Piece", R"({
			"nodes": [{"name": "body", "at": [5, 5], "children": [{"kind": "node"}, {"kind": "node", "opacity": 0.5}]}],
			"timelines": {
				"idle": {"length": 1, "loop": true, "moves": {"body": {"by": [[0, [0, 0]], [0.5, [0, 4], "line"], [1, [0, 0], "line"]]}}},
				"clear": {"length": 0.25, "moves": {"body": {"scale": [[0, 1], [0.25, 0]]}, "1/2": {"opacity": [[0, 1]]}},
					"sounds": [[0.1, "Button.mp3"]]},
				"nothing": {}
			}})");
	}
	NodePtr piece()
	{
		NodePtr node = buildLayout("Piece.json");
		scene->addChild(node);
		return node;
	}
};
}

TEST_F(LayoutTest, TimelinesEndOnceAndExactly)
{
	const NodePtr node = piece();
	EXPECT_FLOAT_EQ(node->timelineLength("clear"), 0.25f);
	EXPECT_EQ(node->timelineLength("unknown"), 0);
	node->play("clear", write("clear "));
	frames(14);
	EXPECT_EQ(node->timelinePlaying(), "clear");
	EXPECT_EQ(story, "");
	frames(1);
	EXPECT_EQ(node->timelinePlaying(), "");
	frames(30);
	EXPECT_EQ(story, "clear ");
	EXPECT_EQ(soundsHeard(), std::vector<std::string>{"Button.mp3"});

	// An empty one and one that is not there end as well, but never inside the call.
	node->play("nothing", write("nothing "));
	EXPECT_EQ(story, "clear ");
	frames(2);
	EXPECT_NONFATAL_FAILURE(node->play("unknown", write("unknown ")), "timeline unknown");
	frames(2);
	EXPECT_EQ(story, "clear nothing unknown ");

	// Another timeline takes over: the first one's end is not told.
	node->play("clear", write("dropped"));
	node->play("idle", write("round"));
	frames(130);
	EXPECT_EQ(story, "clear nothing unknown round");
}

TEST_F(LayoutTest, AChainOfTimelinesKeepsTime)
{
	// Four times 0.25 s that do not fall on frames still take a second.
	const NodePtr node = piece();
	frames(1);
	int rounds = 0;
	const double start = gameTime() - 0.01;
	std::function<void()> again = [&]
	{
		if (++rounds < 4)
			node->play("clear", again);
	};
	playFrame(0.01);
	node->play("clear", again);
	while (rounds < 4)
		playFrame(0.017);
	EXPECT_NEAR(gameTime() - start, 1.02, 0.018);
}

TEST_F(LayoutTest, WhatATimelineMovedGoesBackForTheNextOne)
{
	const NodePtr node = piece();
	Node& body = *node->member("body");
	Node& second = *node->path({1, 2});
	node->play("clear");
	frames(20);
	EXPECT_EQ(body.scale, (Point{0, 0}));
	EXPECT_EQ(second.opacity, 1);
	node->play("idle");
	frames(30);
	node->path({1});
	EXPECT_EQ(body.scale, (Point{1, 1}));
	EXPECT_EQ(second.opacity, 0.5f);
	EXPECT_NEAR(body.position.y, 9, 0.01);
	body.position = {50, 50}; // the game moves it: it swings about its new place
	frames(30);
	EXPECT_NEAR(node->member("body")->position.y, 50, 0.01);
}

TEST_F(LayoutTest, APieceTakesTheLookOfAnother)
{
	defineLayout("Blue", R"({"nodes": [{"at": [1, 1]}], "timelines": {"show": {"length": 1}}})");
	defineLayout("Red", R"({"nodes": [{"at": [2, 2]}], "timelines": {"show": {"length": 2},
		"Default Timeline": {"length": 1, "moves": {"1": {"at": [[0, [90, 90]], [1, [2, 2]]]}}}}})");
	const NodePtr blue = buildLayout("Blue"), red = buildLayout("Red");
	EXPECT_EQ(red->child(1)->position, (Point{90, 90})); // a pose of its timeline, not its resting place
	blue->takeTimelines(*red);
	EXPECT_EQ(blue->timelineLength("show"), 2);
	EXPECT_EQ(blue->child(1)->position, (Point{2, 2}));
}

TEST_F(LayoutTest, BuildsWhatTheFileTells)
{
	defineLayout("Popup", R"({
		"at": [160, 240],
		"nodes": [
			{"kind": "colour", "size": [320, 480], "color": "#20140a", "opacity": 0.6},
			{"kind": "button", "name": "go", "art": "Button_go", "handler": "Test_go,Button.mp3", "disabled_at_first": true,
				"size": [80, 30], "children": [{"kind": "text", "text": "!"}]},
			{"kind": "text", "text": 12, "repeat": {"count": 3, "step": [0, -40]}, "at": [0, 100]},
			{"kind": "layout", "name": "inner", "layout": "Piece", "set": {"body": {"at": [7, 8]}}, "play": "idle"},
			{"tag": 20, "hidden": true, "kind": "field", "size": [100, 20], "limit": 4, "placeholder": 5}
		]})");
	std::string bound;
	setLayoutHooks({.member = [&](Node&, const std::string& name, Node&) { bound += name + " "; },
		.method = [&](Button& button, const std::string& binding)
		{ bound += button.handler_name + "=" + binding + " "; },
		.text = [](int number) { return "text " + std::to_string(number); }});
	const NodePtr popup = buildLayout("Popup");
	setLayoutHooks({});
	ASSERT_TRUE(popup);
	EXPECT_EQ(bound, "go Test_go=Test_go,Button.mp3 body inner ");
	EXPECT_FALSE(popup->child<Button>(2)->isEnabled());
	EXPECT_EQ(popup->path({2, 1})->position, (Point{40, 15})); // in the middle, as nothing else is said
	EXPECT_EQ(popup->child<Label>(5)->text(), "text 12");
	EXPECT_EQ(popup->child(5)->position, (Point{0, 20}));
	EXPECT_EQ(popup->member("inner")->timelinePlaying(), "idle");
	EXPECT_EQ(popup->path({6, 1})->position, (Point{7, 8}));
	EXPECT_FALSE(popup->child(20)->visible);
	EXPECT_EQ(popup->child<TextField>(20)->placeholder, "text 5");
	EXPECT_EQ(layoutNames("Popup").texts, (std::vector<int>{12, 5}));
}

TEST_F(LayoutTest, AVariantOfALayoutCanBeChangedLikeTheLayoutItself)
{
	defineLayout("Turned", R"({"kind": "layout", "layout": "Piece", "set": {"body": {"turn": 90}}})");
	defineLayout(
		"Moved", R"({"nodes": [{"kind": "layout", "layout": "Turned", "set": {"body": {"at": [7, 8]}}}]})");
	const NodePtr moved = buildLayout("Moved");
	const Node& body = *moved->member("body");
	EXPECT_EQ(body.position, (Point{7, 8}));
	EXPECT_EQ(body.rotation, 90);
}

TEST_F(LayoutTest, ASignFadesWithItsButtonAndTheWordsStayClear)
{
	defineLayout("Price", R"({"nodes": [
		{"kind": "button", "art": "Button_gold", "disabled": "Button_gold_disabled", "disabled_at_first": true,
			"children": [{"kind": "picture", "art": "Gold"}, {"kind": "text", "text": "5"}]}]})");
	const NodePtr price = buildLayout("Price");
	scene->addChild(price);
	EXPECT_LT(price->path({1, 1})->opacity, 1);
	EXPECT_EQ(price->path({1, 2})->opacity, 1);
	price->child<Button>(1)->setEnabled(true);
	EXPECT_EQ(price->path({1, 1})->opacity, 1);
}

TEST_F(LayoutTest, AWrongFileSaysWhatIsWrongAndWhere)
{
	struct Case
	{
		const char* json;
		const char* complaint;
	};
	const Case cases[] = {
		{R"({"nodes": [{"at": [1]}]})", "nodes/1/at should be [x, y]"},
		{R"({"nodes": [{"kind": "buton"}]})", "nodes/1/kind is \"buton\", which is not known here"},
		{R"({"nodes": [{"children": [{"clor": "#ffffff"}]}]})",
			"nodes/1/children/1/clor is no field that is known here"},
		{R"({"nodes": {"a": 1}})", "nodes should be a list of nodes"},
		{R"({"nodes": [7, null]})", "nodes/1 should be {...}"},
		{R"({"nodes": [{"kind": "layout", "layout": "Wrong"}]})",
			"nodes/1/layout \"Wrong\" is not there, or holds this one"},
		{R"({"nodes": [{"kind": "layout", "layout": "Piece", "set": {"no_one": {"hidden": true}}}]})",
			"nodes/1/set \"Piece\": has no member \"no_one\" to set"},
		{R"({"nodes": [{"repeat": {"count": 1e9}}]})", "nodes/1/repeat/count should be a whole number"},
		{R"({"timelines": {"a": {"length": 1, "moves": {"b": {"at": [[0, [0, 0]]]}}}}})",
			"timelines/a/moves/b is no member and no way of tags"},
		{R"({"timelines": {"a": {"length": -1, "sounds": [3]}}})",
			"timelines/a/length should not be below 0"},
		{R"({"nodes": [)", "parse error"},
		{"", "parse error"},
	};
	for (const Case& test : cases)
	{
		defineLayout("Wrong", test.json);
		const std::vector<std::string> problems = layoutNames("Wrong").problems;
		ASSERT_FALSE(problems.empty()) << test.json;
		EXPECT_NE(problems.front().find(test.complaint), std::string::npos) << problems.front();
		EXPECT_TRUE(buildLayout("Wrong"));
	}
	EXPECT_NONFATAL_FAILURE(EXPECT_FALSE(buildLayout("../texts/th")), not_found_prefix);
}
