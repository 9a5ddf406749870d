#include "engine/scene/widgets.h"
#include "engine/stage.h"
#include "engine/text/text_field.h"

namespace
{
struct TouchTest : Stage
{
	TouchHandler handler(const std::string& name, int priority, bool claims, bool swallow)
	{
		TouchHandler made;
		made.priority = priority;
		made.swallow = swallow;
		made.began = [this, name, claims](const Touch&)
		{
			story += name;
			return claims;
		};
		made.ended = [this, name](const Touch&) { story += "." + name; };
		return made;
	}
	NodePtr touchable(
		Node& parent, const std::string& name, int priority, int z, bool claims = false, bool swallow = true)
	{
		NodePtr node = add(parent, {}, z);
		node->setTouch(handler(name, priority, claims, swallow));
		return node;
	}
	std::string tap(Point at = {160, 240})
	{
		story.clear();
		touchBegan(0, at);
		touchEnded(0, at);
		return story;
	}
	std::shared_ptr<Button> button(Node& parent, const std::string& name, Point at)
	{
		auto made = std::make_shared<Button>("Button_go.png");
		made->position = at;
		made->on_tap = [this, name](int, Button*) { story += name; };
		parent.addChild(made);
		return made;
	}
};
}

TEST_F(TouchTest, LowPriorityNumbersFirstThenWhatIsOnTop)
{
	const NodePtr below = touchable(*scene, "a", 0, 0);
	const NodePtr above = touchable(*scene, "b", 0, 1);
	touchable(*above, "c", 0, -1); // a child comes before its parent, even one drawn behind it
	touchable(*above, "d", 0, 0);
	touchable(*below, "e", popup_priority, 0);
	const NodePtr hidden = touchable(*scene, "f", popup_priority, 9);
	hidden->visible = false;
	const NodePtr clear = touchable(*scene, "g", 5, 9);
	clear->opacity = 0;
	EXPECT_EQ(tap(), "edcbag");

	// A node that claims a touch owns it. If it also swallows the touch, the nodes after it don't hear of it.
	above->setTouch(handler("B", 0, true, true));
	EXPECT_EQ(tap(), "edcB.B");
	above->setTouch(handler("B", 0, true, false));
	EXPECT_EQ(tap(), "edcBag.B");
}

TEST_F(TouchTest, APopupCoversTheScreenBehindButNotItsOwnButtons)
{
	const auto behind = button(*scene, "behind ", {160, 240});
	const NodePtr popup = makeNode();
	const NodePtr blocker = makeNode();
	blocker->setTouch(
		{.priority = popup_priority, .covers = {}, .began = {}, .moved = {}, .ended = {}, .cancelled = {}});
	popup->addChild(blocker);
	const auto own = button(*popup, "own ", {60, 60});
	EXPECT_EQ(tap(), "behind ");
	scene->addChild(popup);
	EXPECT_EQ(tap(), "");
	EXPECT_EQ(tap({60, 60}), "own ");
	EXPECT_EQ(touchOwnerAt({160, 240}), blocker.get());
	EXPECT_EQ(touchOwnerAt({60, 60}), own.get());
	own->setEnabled(false);
	EXPECT_EQ(touchOwnerAt({60, 60}), blocker.get());
}

TEST_F(TouchTest, TheFingerMeansTheButtonThatItSees)
{
	const auto boxed = [this](const std::string& name, Point at, Size box)
	{
		const auto made = button(*scene, name, at);
		made->setBox(box);
		return made;
	};
	boxed("wide", {160, 100}, {200, 60}); // x 60 .. 260, y 70 .. 130
	boxed("small", {200, 100}, {40, 20}); // lies on it
	boxed("left", {100, 300}, {40, 40});  // x 80 .. 120
	boxed("grey", {144, 300}, {40, 40})->setEnabled(false);
	boxed("right", {188, 300}, {40, 40});
	const auto named = boxed("named", {100, 240}, {20, 20}); // y 230 .. 250
	const auto name = std::make_shared<Label>("its name", TextStyle{});
	name->position = {10, -30};
	named->addChild(name);
	touchable(*scene, "-", popup_priority, 0); // merely listens to all of them
	const NodePtr list = touchable(*scene, "list", popup_priority, -1, true);

	struct Case
	{
		Point at;
		std::string pressed;
	};
	for (const auto& [at, pressed] : std::vector<Case>{
			 {{117, 300}, "left"},      // also within the grey one's rim, if that were not grey
			 {{121, 300}, "left"},      // beside all pictures
			 {{126, 300}, "list.list"}, // on the grey picture, within the left one's rim
			 {{167, 300}, "right"},     // beside all pictures
			 {{176, 104}, "small"},     // its rim, on the wide one
			 {{170, 104}, "wide"},      // beyond it
			 {{100, 210}, "named"},     // on the name
			 {{100, 225}, "named"},
		 })
	{
		SCOPED_TRACE(std::to_string(at.x) + ", " + std::to_string(at.y));
		EXPECT_EQ(tap(at), "-" + pressed);
	}

	// What keeps its touches keeps them from all buttons behind it.
	list->setZ(1);
	EXPECT_EQ(tap({100, 300}), "list.list");
}

TEST_F(TouchTest, AButtonIsTappedWhereTheFingerIsLifted)
{
	button(*scene, "tap", {160, 240});
	touchBegan(0, {160, 240});
	touchBegan(1, {160, 240}); // a second finger is not heard
	touchMoved(0, {160, 400});
	touchEnded(1, {160, 240});
	touchEnded(0, {160, 400});
	EXPECT_EQ(story, "");
	touchBegan(0, {160, 240});
	touchMoved(0, {160, 400});
	touchMoved(0, {165, 245});
	touchEnded(0, {165, 245});
	EXPECT_EQ(story, "tap");
}

TEST_F(TouchTest, TheSecondOfTwoClicksPressesNothingThatHasComeInBetween)
{
	const NodePtr list = add(*scene);
	TouchHandler dragged = handler("list", popup_priority, true, true);
	dragged.follows = true;
	list->setTouch(dragged);
	button(*list, " pressed", {160, 240});
	tap();

	struct Case
	{
		const char* when;
		bool popup_comes;
		double later;
		Point at;
		std::string told;
	};
	for (const auto& [when, popup_comes, later, at, told] : std::vector<Case>{
			 {"a double click", true, 0.4, {170, 250}, "list.list"}, // the list can be dragged from there
			 {"again", false, 0.2, {160, 240}, "list pressed.list"},
			 {"a slow one", true, 0.6, {160, 240}, "list pressed.list"},
			 {"at another place", true, 0.2, {190, 240}, "list pressed.list"},
		 })
	{
		SCOPED_TRACE(when);
		if (popup_comes)
			otherButtonsLieHere();
		frames(static_cast<int>(later / frame_seconds));
		EXPECT_EQ(tap(at), told);
	}
}

TEST_F(TouchTest, HandlersMayEndTheirNodeAndThemselves)
{
	const NodePtr popup = add(*scene);
	const auto closing = button(*popup, "", {160, 240});
	const std::string word = "closed";
	closing->on_tap = [this, word](int, Button* pressed)
	{
		pressed->on_tap = nullptr;
		pressed->parent()->remove();
		story += word; // still whole
	};
	EXPECT_EQ(tap(), "closed");

	const NodePtr mask = touchable(*scene, "m", 0, 0, true);
	Node& plain = *mask;
	TouchHandler going = handler("n", -1, false, true);
	going.began = [&](const Touch&)
	{
		story += "gone";
		plain.remove(); // asked next, but no longer there
		return false;
	};
	add(*scene)->setTouch(going);
	EXPECT_EQ(tap(), "gone");

	// A node that leaves the screen under the finger loses the touch.
	TouchHandler owner = handler("o", 0, true, true);
	owner.cancelled = [this](const Touch&) { story += " lost"; };
	const NodePtr leaving = add(*scene);
	leaving->setTouch(owner);
	story.clear();
	touchBegan(0, {1, 1});
	leaving->remove();
	touchEnded(0, {1, 1});
	EXPECT_EQ(story, "goneo lost");
}

TEST_F(TouchTest, TextFieldsCountCharacters)
{
	auto field = std::make_shared<TextField>(Size{200, 30}, TextStyle{});
	field->position = {160, 240};
	field->limit = 6;
	field->on_change = write("c");
	field->on_done = write("d");
	scene->addChild(field);
	textTyped("nobody listens");
	EXPECT_EQ(tap(), "");
	ASSERT_TRUE(field->isOpen());
	textTyped("ธา\xE0\xB8"); // the last character is cut off
	textTyped("รบั\nว🐘 และ");
	EXPECT_EQ(field->text(), "ธารบัว");
	textErased();
	EXPECT_EQ(field->text(), "ธารบั");
	EXPECT_EQ(story, "ccc");
	EXPECT_EQ(tap({5, 5}), "d"); // elsewhere
	textTyped("x");
	EXPECT_EQ(field->text(), "ธารบั");
}

TEST_F(TouchTest, AFullTextFieldSaysSoAndCutsNoThaiLetterApart)
{
	auto field = std::make_shared<TextField>(Size{200, 30}, TextStyle{});
	field->position = {160, 240};
	field->byte_limit = 11; // three letters or marks, and two Latin ones
	field->on_change = write("c");
	field->on_full = write("f");
	scene->addChild(field);
	tap();
	const struct
	{
		const char *typed, *again, *fits, *story;
	} cases[] = {
		{"กบ", "ก", "กบก", "cc"},
		{"กบก", "ก", "กบก", "cf"},
		{"กบก", "x", "กบกx", "cc"},
		{"กบที่", "", "กบ", "cf"}, // a paste: all of the last letter stays out
		{"กบกำ", "", "กบ", "cf"},
		{"กบเขา", "", "กบ", "cf"},
		{"กบ", "ที่", "กบ", "cf"},
		{"12345678901", "\n", "12345678901", "c"},
	};
	for (const auto& c : cases)
	{
		field->setText("");
		story.clear();
		textTyped(c.typed);
		textTyped(c.again);
		EXPECT_EQ(field->text(), c.fits) << c.typed << " " << c.again;
		EXPECT_EQ(story, c.story) << c.typed << " " << c.again;
	}
}

TEST_F(TouchTest, TheCursorMovesByWholeLetters)
{
	auto field = std::make_shared<TextField>(Size{100, 30}, TextStyle{});
	field->position = {160, 240};
	scene->addChild(field);
	field->setText("ที่นี่");
	tap({112, 240}); // at its left edge
	textErased();
	textTyped("a");
	textCursorMoved(CursorWay::right);
	textTyped("b");
	EXPECT_EQ(field->text(), "aที่bนี่");
	textErasedAhead();
	textErasedAhead();
	textCursorMoved(CursorWay::left);
	textErased();
	EXPECT_EQ(field->text(), "aทีb");
	textCursorMoved(CursorWay::left);
	textTyped("c");
	EXPECT_EQ(field->text(), "acทีb");

	// A long text shows where the cursor is, and a tap means what is seen.
	field->setText("start and a long way to the end");
	tap({209, 240});
	textTyped("!");
	textCursorMoved(CursorWay::start);
	tap({111, 240});
	textTyped("?");
	EXPECT_EQ(field->text(), "?start and a long way to the end!");
}

TEST_F(TouchTest, WhatIsTooSmallToBeSeenTakesNoTouch)
{
	const NodePtr panel = add(*scene, {160, 240});
	button(*panel, "next", {0, 0});
	for (const Point scale : {Point{0, 0}, Point{1, 0}, Point{0.01f, 0.01f}})
	{
		panel->scale = scale;
		EXPECT_EQ(tap({20, 20}) + tap({160, 240}), "");
		EXPECT_EQ(touchOwnerAt({160, 240}), nullptr);
	}
	panel->scale = {-0.3f, 0.3f};
	EXPECT_EQ(tap({160, 240}), "next");
}
