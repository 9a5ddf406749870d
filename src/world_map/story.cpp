#include "world_map/story.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"
#include "runtime/names.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"
#include "world_map/map_screen.h"

#include <nlohmann/json.hpp>

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace
{
constexpr int rescue_story = 1;         // waits for the rescue screen after its last line
constexpr int speaks = 1, listens = -1; // depths: whoever speaks stands in front

struct Line
{
	std::string face, words; // the face is a frame
};
using Lines = std::vector<Line>;

std::string faceOf(const nlohmann::json& line)
{
	return "Story_" + line.at("speaker").get<std::string>() + "_" + line.value("mood", "glad");
}

std::map<std::pair<int, Story>, Lines> readStories()
{
	std::map<std::pair<int, Story>, Lines> stories;
	try
	{
		const auto file = nlohmann::json::parse(readFile(assetFile("texts/dialogues.json")).value_or(""));
		for (const nlohmann::json& story : file)
		{
			Lines& lines =
				stories[{story.at("level"), story.at("when") == "before" ? Story::before : Story::after}];
			for (const nlohmann::json& line : story.at("lines"))
				lines.push_back({faceOf(line), line.at("th")});
		}
	}
	catch (const std::exception& error)
	{
		logerror("the stories cannot be read:", error.what());
	}
	return stories;
}

const Lines* findStory(int level, Story when)
{
	static const auto stories = readStories();
	const auto found = stories.find({level, when});
	return found == stories.end() || found->second.empty() ? nullptr : &found->second;
}

struct Telling
{
	Popup overlay;
	const Lines* lines = nullptr;
	std::size_t line = 0;
	int level = 0;
	std::function<void()> done;
};
Telling telling;

void sayLine()
{
	const Line& line = (*telling.lines)[telling.line];
	const bool from_left = telling.line % 2 == 0;
	Node& speaker = *telling.overlay.member(from_left ? "left" : "right");
	Node& other = *telling.overlay.member(from_left ? "right" : "left");
	speaker.visible = true;
	speaker.setZ(speaks);
	other.setZ(listens);
	show(speaker, "bubble");
	show(other, "bubble", false);
	setText(speaker, "words", line.words);
	setPicture(speaker, "face", line.face);
	telling.overlay->play(telling.line == 0 ? "Timeline1" : from_left ? "left speaks" : "Timeline2");
}

void closeStory()
{
	Telling told = std::exchange(telling, {});
	if (!told.overlay)
		return;
	told.overlay.remove();
	if (told.done)
		told.done();
}

void endStory()
{
	if (telling.level == rescue_story)
	{
		gomission.set(mapVisit(), [] { std::exchange(telling, {}).overlay.close(); });
		telling.overlay.show("go");
		return;
	}
	telling.overlay->play("Timeline3", closeStory);
}

void nextLine()
{
	if (!telling.overlay || telling.line >= telling.lines->size())
		return;
	if (++telling.line < telling.lines->size())
		sayLine();
	else
		endStory();
}
}

bool isStoryBeingTold()
{
	return telling.overlay.isOpen();
}

void playDialogue(int level, Story when, std::function<void()> done)
{
	const Lines* lines = findStory(level, when);
	if (!lines || !gui27_Table.gameLayer)
	{
		if (done)
			done();
		return;
	}
	TouchHandler every_tap;
	every_tap.began = [](const Touch&)
	{
		nextLine();
		return true;
	};
	telling = {{}, lines, 0, level, std::move(done)};
	telling.overlay.open("PlayerB_09",
		{.parent = gui27_Table.gameLayer.get(),
			.opening = "",
			.backKey = false,
			.touch = std::move(every_tap)});
	for (const char* low : {"left", "right", "next"}) // on a tall phone too they speak from the lower edge
		telling.overlay.member(low)->position.y -= tallScreenMargin();
	telling.overlay.show("right", false);
	sayLine();
}

void loadStories()
{
	telling = {};
	declareVar("PlayerB_09_next", nextLine);
}
