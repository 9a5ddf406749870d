#include "engine/draw/svg.h"

#include "core/files.h"
#include "engine/draw/disk_cache.h"
#include "engine/draw/surfaces.h"

#include <SDL_image.h>

#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <string_view>

namespace
{
// An attribute's value in an SVG's opening tag; empty when it is not there.
std::string attribute(std::string_view tag, std::string_view name)
{
	for (std::size_t at = tag.find(name); at != std::string_view::npos; at = tag.find(name, at + 1))
	{
		const std::size_t equals = at + name.size();
		if (at == 0 || !std::isspace(static_cast<unsigned char>(tag[at - 1])) || equals + 1 >= tag.size() ||
			tag[equals] != '=')
			continue;
		const std::size_t end = tag.find(tag[equals + 1], equals + 2);
		if (end != std::string_view::npos)
			return std::string(tag.substr(equals + 2, end - equals - 2));
	}
	return {};
}
}

std::optional<Shapes> readShapes(const std::filesystem::path& file)
{
	const std::string text = readFile(file).value_or("");
	const std::size_t begin = text.find("<svg");
	const std::size_t end = begin == std::string::npos ? begin : text.find('>', begin);
	if (end == std::string::npos)
		return {};
	const std::string_view tag = std::string_view(text).substr(begin, end - begin);
	Shapes shapes{diskCacheKey(text),
		{std::strtof(attribute(tag, "width").c_str(), nullptr),
			std::strtof(attribute(tag, "height").c_str(), nullptr)},
		attribute(tag, "viewBox"), text.substr(end + 1)};
	float x = 0, y = 0, width = 0, height = 0;
	if (std::sscanf(shapes.view_box.c_str(), "%f%*[ ,]%f%*[ ,]%f%*[ ,]%f", &x, &y, &width, &height) != 4)
		shapes.view_box =
			"0 0 " + std::to_string(shapes.size.width) + " " + std::to_string(shapes.size.height);
	else if (shapes.size.width <= 0 || shapes.size.height <= 0)
		shapes.size = {width, height};
	if (!(shapes.size.width > 0) || !(shapes.size.height > 0))
		return {};
	return shapes;
}

std::shared_ptr<Pixels> rasterised(const Shapes& shapes, int width, int height)
{
	const std::string text = "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + std::to_string(width) +
		"\" height=\"" + std::to_string(height) + "\" viewBox=\"" + shapes.view_box +
		"\" preserveAspectRatio=\"none\">" + shapes.body;
	SDL_RWops* in = SDL_RWFromConstMem(text.data(), static_cast<int>(text.size()));
	SDL_Surface* drawn = IMG_LoadSVG_RW(in);
	SDL_RWclose(in);
	std::shared_ptr<Pixels> pixels = pixelsFrom(drawn);
	SDL_FreeSurface(drawn);
	return pixels;
}
