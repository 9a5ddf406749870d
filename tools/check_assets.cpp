// Reads every layout and fails when one asks for a layout, frame, handler, sound or text that does not exist,
// when a numbered layout does not say what it is, when a green button names a price, or when a timeline that the
// board waits for has become too long. Fails too when two texts have one number, or when a script's name for a
// button stands for no handler or for two.
#include "core/assets.h"
#include "core/files.h"
#include "core/json.h"
#include "engine/draw/canvas.h"
#include "engine/scene/layout.h"
#include "engine/scene/widgets.h"
#include "phone/phone.h"
#include "playtest/button_names.h"
#include "runtime/names.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "start_up.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>

namespace
{
// The board goes on after fixed waits: a longer timeline would still play while its piece is used anew.
struct Limit
{
	std::vector<std::pair<const char*, const char*>> timelines; // played one after another
	float seconds;
};
const Limit limits[] = {
	{{{"Element16.2", "Timeline5"}}, 1.3f},
	{{{"Element22", "close"}}, 1.0f},
	{{{"Element22", "Timeline3over"}}, 1.5f},
	{{{"Gui17_10", "Timeline1"}}, 1.8f},
	{{{"Gui17_48", "Timeline1"}}, 1.8f},
	{{{"Gui24.3", "UseItme"}, {"Gui17_44", "Timeline3"}, {"Gui17_44", "Timeline1over"}}, 1.6f},
	{{{"Gui17_44", "Timeline2over"}}, 1.5f},
	{{{"Gui17_45", "Timeline2"}}, 0.8f},
	{{{"Element24.1", "Timeline1"}}, 1.0f},
	{{{"Element24.1", "Timeline2"}}, 1.0f},
};
constexpr float rounding = 1e-4f;

int faults = 0;

void fault(const std::string& where, const std::string& what)
{
	std::fprintf(stderr, "%s: %s\n", where.c_str(), what.c_str());
	++faults;
}

bool soundExists(const std::string& sound)
{
	return std::filesystem::exists(assetFile("sounds/" + sound));
}

bool mapExists(const std::string& map)
{
	return std::filesystem::exists(assetFile("maps/" + map + ".json"));
}

// "Login02_04,Button.mp3"; the sound may be "no".
void checkBinding(const std::string& layout, const std::string& binding)
{
	const std::vector<std::string> parts = Split(binding, ",");
	if (!isDeclared(parts[0]))
		fault(layout, "there is no handler " + parts[0]);
	if (parts.size() > 1 && parts[1] != "no" && !soundExists(parts[1]))
		fault(layout, "there is no sound " + parts[1]);
}

// A name like "Gui18.03" tells nothing, so the file's first line must.
void checkAbout(const std::string& layout)
{
	constexpr std::string_view opening = "{\n\t\"about\": \"";
	const bool numbered = layout.find_first_of("0123456789") != std::string::npos;
	const std::string file = readFile(assetFile("layouts/" + layout + ".json")).value_or("");
	if (numbered && (!file.starts_with(opening) || file[opening.size()] == '"'))
		fault(layout, "must begin with a line \"about\" that says what it is (see docs/layouts.md)");
}

bool namesPrice(const Node& part)
{
	const auto* picture = dynamic_cast<const Sprite*>(&part);
	return (picture && (picture->frame() == "Gold" || picture->frame() == "Coin")) ||
		std::ranges::any_of(part.children(), [](const NodePtr& child) { return namesPrice(*child); });
}

// A player who can't read follows the green buttons, so they are free.
void checkButtons(const std::string& layout, const Node& part)
{
	static const std::set<std::string> greens = {"Button_go", "Button_go_small", "Button_go_wide"};
	const auto* button = dynamic_cast<const Button*>(&part);
	if (button && greens.contains(button->picture().frame()) && namesPrice(*button))
		fault(layout, "a green button names a price: " + button->handler_name);
	for (const NodePtr& child : part.children())
		checkButtons(layout, *child);
}

void checkLayout(const std::string& layout)
{
	checkAbout(layout);
	checkButtons(layout, *buildLayout(layout));
	const LayoutNames names = layoutNames(layout);
	for (const std::string& problem : names.problems)
		fault(layout, problem);
	const auto need = [&layout](const auto& wanted, const char* kind, const auto& exists)
	{
		for (const std::string& name : wanted)
			if (!exists(name))
				fault(layout, std::string("there is no ") + kind + " " + name);
	};
	need(names.frames, "frame", frameExists);
	need(names.layouts, "layout", layoutExists);
	need(names.sounds, "sound", soundExists);
	need(names.maps, "map", mapExists);
	for (const std::string& binding : names.handlers)
		checkBinding(layout, binding);
	for (const int number : names.texts)
		if (!textExists(number))
			fault(layout, "there is no text " + std::to_string(number));
}

// The game would know only the later one of them.
void checkTextNumbers()
{
	std::set<std::int64_t> seen;
	const auto texts = parseJson(readFile(assetFile("texts/th.json")).value_or(""));
	for (const Value& entry : texts->list())
		if (const std::int64_t number = entry["id"].whole(); !seen.insert(number).second)
			fault("texts/th.json", "there are two texts " + std::to_string(number));
}

void checkButtonNames()
{
	const std::string where = "tools/playtest/button_names.h";
	std::set<std::string_view> seen;
	for (const auto& [name, handler] : button_names)
	{
		if (!isDeclared(handler))
			fault(where, "there is no handler " + std::string(handler));
		for (const std::string_view word : {name, handler})
			if (!seen.insert(word).second)
				fault(where, "this stands in two rows: " + std::string(word));
	}
}

void checkLimit(const Limit& limit)
{
	float seconds = 0;
	for (const auto& [layout, timeline] : limit.timelines)
		if (layoutExists(layout))
			seconds += buildLayout(layout)->timelineLength(timeline);
	const auto& [layout, timeline] = limit.timelines.front();
	if (seconds > limit.seconds + rounding)
		fault(layout,
			std::string(timeline) + " takes " + std::to_string(seconds) + " s, the board waits " +
				std::to_string(limit.seconds));
}

// The modules declare their handlers as they do when the game starts.
void declareHandlers()
{
	const std::filesystem::path folder = std::filesystem::temp_directory_path() / "lotus-check-assets";
	openPhone({.folder = folder, .platform = PLATFORM_ANDROID, .debug = false, .answer = {}});
	loadTexts();
	runModules(coreModules());
	runModules(screenModules());
	std::filesystem::remove_all(folder);
}
}

int main()
{
	declareHandlers();
	const std::vector<std::string> layouts = allLayouts();
	for (const std::string& layout : layouts)
		checkLayout(layout);
	checkTextNumbers();
	checkButtonNames();
	for (const Limit& limit : limits)
		checkLimit(limit);
	std::printf("%zu layouts, %d faults\n", layouts.size(), faults);
	return faults || ScriptExecError ? 1 : 0;
}
