#include "core/assets.h"

#include <cstdlib>

std::filesystem::path assetFile(std::string_view name)
{
	// With LOTUS_ASSETS a program that was built in one checkout plays the levels of another.
	static const char* const chosen = std::getenv("LOTUS_ASSETS");
	return std::filesystem::path(chosen ? chosen : ASSETS_FOLDER) / name;
}
