// The modules are layered: each folder of src/ includes only headers of the folders below it. What it needs
// from above, it declares itself.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>

namespace
{
using Folders = std::set<std::string>;

const Folders foundation = {"core", "rules"};
const Folders ground = {"core", "rules", "engine", "board", "phone"};
const Folders for_data = {"core", "rules", "engine", "board", "phone", "runtime"};
const Folders for_screens = {"core", "rules", "engine", "board", "phone", "runtime", "player"};
const Folders for_levels = {"core", "rules", "engine", "board", "phone", "runtime", "player", "board_view"};

const std::map<std::string, Folders> may_include = {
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

// `#include "folder/file.h"` gives the folder.
Folders includedFolders(const std::filesystem::path& file)
{
	const std::string include = "#include \"";
	Folders folders;
	std::ifstream in(file);
	for (std::string line; std::getline(in, line);)
		if (line.starts_with(include))
			if (const std::string header = line.substr(include.size()); header.find('/') != std::string::npos)
				folders.insert(firstPart(header));
	return folders;
}
}

TEST(Includes, ReachOnlyLowerModules)
{
	int files = 0;
	for (const auto& entry : std::filesystem::recursive_directory_iterator("src"))
	{
		const std::string path = std::filesystem::relative(entry.path(), "src");
		if (entry.is_directory() || path.find('/') == std::string::npos)
			continue; // the files directly in src/ may include every module
		const std::string folder = firstPart(path);
		ASSERT_TRUE(may_include.contains(folder)) << "a folder that `may_include` does not list: " << folder;
		for (const std::string& other : includedFolders(entry.path()))
			EXPECT_TRUE(other == folder || may_include.at(folder).contains(other))
				<< path << " includes " << other;
		++files;
	}
	EXPECT_GT(files, 0);
}
