#include "engine/picture_files.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/canvas.h"
#include "engine/pictures.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>

namespace
{
constexpr std::uintmax_t largest_file = 16u << 20;
constexpr std::uint32_t largest_side = 4096; // pixels: a phone's photograph has room

std::uint32_t numberAt(std::string_view bytes, std::size_t at, std::size_t length)
{
	std::uint32_t number = 0;
	for (const char byte : bytes.substr(std::min(at, bytes.size()), length))
		number = number << 8 | static_cast<unsigned char>(byte);
	return number;
}

// A small file can unfold to gigabytes: the size that it claims is looked at first.
bool isModestPng(std::string_view bytes)
{
	constexpr std::string_view start{"\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16};
	return bytes.starts_with(start) &&
		std::max(numberAt(bytes, start.size(), 4), numberAt(bytes, start.size() + 4, 4)) <= largest_side;
}

// A JPG is a row of sections: two bytes of kind, two of length. One of three kinds tells the size.
bool isModestJpg(std::string_view bytes)
{
	constexpr std::uint32_t start = 0xffd8, first_with_size = 0xffc0, last_with_size = 0xffc2;
	if (numberAt(bytes, 0, 2) != start)
		return false;
	for (std::size_t at = 2; at < bytes.size(); at += 2 + numberAt(bytes, at + 2, 2))
	{
		const std::uint32_t kind = numberAt(bytes, at, 2);
		if (kind >= first_with_size && kind <= last_with_size)
			return std::max(numberAt(bytes, at + 5, 2), numberAt(bytes, at + 7, 2)) <= largest_side;
		const bool is_table = kind == 0xffc4 || kind == 0xffdb || kind == 0xffdd;
		const bool is_note = (kind >= 0xffe0 && kind <= 0xffef) || kind == 0xfffe;
		if (!is_table && !is_note)
			return false;
	}
	return false;
}

std::shared_ptr<Pixels> readPixels(const std::filesystem::path& file)
{
	std::error_code failed;
	const std::uintmax_t length = std::filesystem::file_size(file, failed);
	const std::string bytes = failed || length > largest_file ? "" : readFile(file).value_or("");
	const bool is_png = isModestPng(bytes);
	if (!is_png && !isModestJpg(bytes))
		return nullptr;
	SDL_RWops* in = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
	SDL_Surface* read = is_png ? IMG_LoadPNG_RW(in) : IMG_LoadJPG_RW(in);
	SDL_RWclose(in);
	std::shared_ptr<Pixels> pixels = pixelsFrom(read);
	SDL_FreeSurface(read);
	return pixels;
}

std::uint32_t meanOf(const Pixels& picture, const PixelBox& box)
{
	std::array<std::uint64_t, 4> sums{};
	for (int y = box.top; y < box.bottom; ++y)
		for (int x = box.left; x < box.right; ++x)
			for (std::size_t channel = 0; channel < sums.size(); ++channel)
				sums[channel] += *picture.at(x, y) >> 8 * channel & 255;
	std::uint32_t mean = 0;
	for (std::size_t channel = 0; channel < sums.size(); ++channel)
		mean |= static_cast<std::uint32_t>(sums[channel] / (box.width() * box.height())) << 8 * channel;
	return mean;
}

// Each pixel is the mean of those that it stands for. Never larger than it is: the painter stretches it.
std::shared_ptr<Pixels> shrunk(const Pixels& whole, int width, int height)
{
	width = std::min(width, whole.width());
	height = std::min(height, whole.height());
	auto small = std::make_shared<Pixels>(width, height);
	for (int y = 0; y < height; ++y)
		for (int x = 0; x < width; ++x)
			*small->at(x, y) = meanOf(whole,
				{x * whole.width() / width, y * whole.height() / height, (x + 1) * whole.width() / width,
					(y + 1) * whole.height() / height});
	small->findOpaque();
	return small;
}
}

std::optional<std::string> frameFromFile(const std::filesystem::path& file)
{
	std::error_code failed;
	const auto written = std::filesystem::last_write_time(file, failed).time_since_epoch().count();
	const std::string frame =
		joinedText("file", file.string(), written, std::filesystem::file_size(file, failed));
	if (failed)
		return {};
	if (frameExists(frame))
		return frame;
	const PixelsPtr pixels = readPixels(file);
	if (!pixels)
		return {};
	// Only the pixels that the screen shows are kept: for another size the file is read again.
	const auto make = [file](int width, int height)
	{
		const PixelsPtr whole = readPixels(file);
		return whole ? shrunk(*whole, width, height) : nullptr;
	};
	addFrame(
		frame, Picture({static_cast<float>(pixels->width()), static_cast<float>(pixels->height())}, make));
	return frame;
}
