// The shapes of an SVG file, which can be rasterised in any size.
#pragma once

#include "engine/draw/pixels.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

struct Shapes
{
	std::string cache_key; // disk_cache.h
	Size size;
	std::string view_box;
	std::string body; // all behind the opening tag
};

std::optional<Shapes> readShapes(const std::filesystem::path& file);
std::shared_ptr<Pixels> rasterised(const Shapes& shapes, int width, int height);
