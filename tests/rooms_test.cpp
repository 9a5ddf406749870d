// Arrows run down: a room of the house includes only headers of the rooms below it. What it needs from above,
// it declares itself.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>

namespace
{
using Rooms = std::set<std::string>;

const Rooms foundation = {"core", "rules"};
const Rooms ground = {"core", "rules", "engine", "board", "phone"};
const Rooms for_data = {"core", "rules", "engine", "board", "phone", "runtime"};
const Rooms for_screens = {"core", "rules", "engine", "board", "phone", "runtime", "player"};
const Rooms for_levels = {"core", "rules", "engine", "board", "phone", "runtime", "player", "board_view"};

const std::map<std::string, Rooms> may_include = {
	{"core", {}},
	{"rules", {"core"}},
	{"server", foundation},
	{"engine", {"core"}},
	{"board", foundation},
	{"phone", foundation},
	{"runtime", ground},
	{"player", for_data},
	{"board_view", for_data},
	{"level", for_levels},
	{"account", for_screens},
	{"world_map", for_screens},
	{"shop", for_screens},
	{"rewards", for_screens},
	{"events", for_screens},
	{"social", for_screens},
	{"tutorial", for_levels},
	{"cards", for_screens},
	{"payments", for_screens},
};

std::string firstPart(const std::string& path)
{
	return path.substr(0, path.find('/'));
}

// `#include "room/file.h"` gives the room.
Rooms includedRooms(const std::filesystem::path& file)
{
	const std::string include = "#include \"";
	Rooms rooms;
	std::ifstream in(file);
	for (std::string line; std::getline(in, line);)
		if (line.starts_with(include))
			if (const std::string header = line.substr(include.size()); header.find('/') != std::string::npos)
				rooms.insert(firstPart(header));
	return rooms;
}
}

TEST(Rooms, IncludeOnlyWhatLiesBelow)
{
	int files = 0;
	for (const auto& entry : std::filesystem::recursive_directory_iterator("src"))
	{
		const std::string path = std::filesystem::relative(entry.path(), "src");
		if (entry.is_directory() || path.find('/') == std::string::npos)
			continue; // the front door may open every room
		const std::string room = firstPart(path);
		ASSERT_TRUE(may_include.contains(room)) << "a room that nobody planned: " << room;
		for (const std::string& other : includedRooms(entry.path()))
			EXPECT_TRUE(other == room || may_include.at(room).contains(other))
				<< path << " includes " << other;
		++files;
	}
	EXPECT_GT(files, 0);
}
