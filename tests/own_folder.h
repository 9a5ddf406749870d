// A folder for the files of one test. Tests run side by side, so each process has its own.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <string>

inline std::filesystem::path ownFolder(const std::string& name)
{
	return std::filesystem::temp_directory_path() / (name + "_" + std::to_string(getpid()));
}
