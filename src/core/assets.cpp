#include "core/assets.h"

std::filesystem::path assetFile(std::string_view name)
{
	return std::filesystem::path(ASSETS_FOLDER) / name;
}
