#include "engine/draw/picture_files.h"

#include "core/log.h"
#include "engine/draw/canvas.h"
#include "engine/draw/disk_cache.h"
#include "engine/draw/pictures.h"
#include "engine/draw/surfaces.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <mutex>

namespace
{
constexpr std::uintmax_t largest_file = 16u << 20;
constexpr std::uintmax_t read_in_a_frame = 96u << 10; // room for a camera's notes before the size
constexpr std::uint32_t largest_side = 4096;          // pixels: a phone's photograph has room
constexpr int most_scans = 32;                        // of a progressive JPG; a usual one has ten

std::uint32_t numberAt(std::string_view bytes, std::size_t at, std::size_t length)
{
	std::uint32_t number = 0;
	for (const char byte : bytes.substr(std::min(at, bytes.size()), length))
		number = number << 8 | static_cast<unsigned char>(byte);
	return number;
}

// A small file can unfold to gigabytes, or keep its decoder busy for minutes. So it is looked through first.
struct CheckedFile
{
	std::string bytes; // for the decoder
	bool is_png = false;
	std::uint32_t width = 0, height = 0;
};

bool isModest(const CheckedFile& file)
{
	return std::min(file.width, file.height) > 0 && std::max(file.width, file.height) <= largest_side;
}

// A PNG is a row of chunks: four bytes of length, four of kind, the content, four of checksum. Only those
// that make the picture are passed on: notes and colour profiles are packed too, to any size.
std::optional<CheckedFile> checkPng(std::string_view bytes, bool is_whole)
{
	constexpr std::string_view start{"\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16};
	constexpr std::size_t first_chunk = 8, around_content = 12, most_bytes_a_pixel = 9,
						  room_for_tables = 4096;
	CheckedFile file{std::string(bytes.substr(0, first_chunk)), true, numberAt(bytes, start.size(), 4),
		numberAt(bytes, start.size() + 4, 4)};
	if (!bytes.starts_with(start) || !isModest(file))
		return {};
	for (std::size_t at = first_chunk; at + around_content <= bytes.size();)
	{
		const std::string_view chunk = bytes.substr(at, around_content + numberAt(bytes, at, 4));
		const std::string_view kind = chunk.substr(4, 4);
		if (kind == "IHDR" || kind == "PLTE" || kind == "tRNS" || kind == "IDAT" || kind == "IEND")
			file.bytes += chunk;
		if (file.bytes.size() > most_bytes_a_pixel * (file.width + 1) * file.height + room_for_tables)
			return {};
		if (kind == "IEND")
			return file;
		at += chunk.size();
	}
	return is_whole ? std::nullopt : std::optional(std::move(file));
}

// Each is a pass over the whole picture, and may be a few bytes long.
bool hasFewScans(std::string_view bytes)
{
	constexpr std::string_view scan_begins = "\xff\xda";
	int scans = 0;
	for (std::size_t at = bytes.find(scan_begins); at != bytes.npos && scans <= most_scans;
		at = bytes.find(scan_begins, at + 1))
		++scans;
	return scans >= 1 && scans <= most_scans;
}

// A JPG is a row of sections: two bytes of kind, two of length. One of three kinds tells the size.
std::optional<CheckedFile> checkJpg(std::string_view bytes)
{
	constexpr std::uint32_t start = 0xffd8, first_with_size = 0xffc0, last_with_size = 0xffc2;
	if (numberAt(bytes, 0, 2) != start)
		return {};
	for (std::size_t at = 2; at < bytes.size(); at += 2 + numberAt(bytes, at + 2, 2))
	{
		const std::uint32_t kind = numberAt(bytes, at, 2);
		if (kind >= first_with_size && kind <= last_with_size)
		{
			CheckedFile file{
				std::string(bytes), false, numberAt(bytes, at + 7, 2), numberAt(bytes, at + 5, 2)};
			return isModest(file) && hasFewScans(bytes.substr(at)) ? std::optional(std::move(file))
																   : std::nullopt;
		}
		const bool is_table = kind == 0xffc4 || kind == 0xffdb || kind == 0xffdd;
		const bool is_note = (kind >= 0xffe0 && kind <= 0xffef) || kind == 0xfffe;
		if (!is_table && !is_note)
			return {};
	}
	return {};
}

// As far as `most_read` bytes tell.
std::optional<CheckedFile> checkFile(
	const std::filesystem::path& file, std::uintmax_t most_read = largest_file)
{
	std::error_code failed;
	const std::uintmax_t length = std::filesystem::file_size(file, failed);
	std::string bytes(failed || length > largest_file ? 0 : std::min(length, most_read), '\0');
	if (!std::ifstream(file, std::ios::binary).read(bytes.data(), std::ssize(bytes)))
		return {};
	std::optional<CheckedFile> png = checkPng(bytes, bytes.size() == length);
	return png ? std::move(png) : checkJpg(bytes);
}

std::shared_ptr<Pixels> decode(const CheckedFile& file)
{
	SDL_RWops* in = SDL_RWFromConstMem(file.bytes.data(), static_cast<int>(file.bytes.size()));
	SDL_Surface* read = file.is_png ? IMG_LoadPNG_RW(in) : IMG_LoadJPG_RW(in);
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

// Each pixel is the mean of those that it stands for. A picture less than twice as large stays as it is, and the
// painter fits it: with one pixel here and two there for each, its edges would get waves.
std::shared_ptr<Pixels> shrunk(const Pixels& whole, int width, int height)
{
	if (whole.width() < 2 * width || whole.height() < 2 * height)
	{
		width = whole.width();
		height = whole.height();
	}
	auto small = std::make_shared<Pixels>(width, height);
	for (int y = 0; y < height; ++y)
		for (int x = 0; x < width; ++x)
			*small->at(x, y) = meanOf(whole,
				{x * whole.width() / width, y * whole.height() / height, (x + 1) * whole.width() / width,
					(y + 1) * whole.height() / height});
	small->findOpaque();
	return small;
}

// Not many more pixels than the screen shows are kept: for another size the file is read again.
std::shared_ptr<Pixels> readPixels(const std::filesystem::path& file, int width, int height)
{
	static std::mutex one_at_a_time; // the largest takes 200 MB on its way
	const std::lock_guard turn(one_at_a_time);
	const std::optional<CheckedFile> checked = checkFile(file);
	const PixelsPtr whole = checked ? decode(*checked) : nullptr;
	return whole ? shrunk(*whole, width, height) : nullptr;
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
	const std::optional<CheckedFile> checked =
		checkFile(file, hasWorkerThreads() ? read_in_a_frame : largest_file);
	if (!checked || (!hasWorkerThreads() && !decode(*checked)))
		return {};
	const Size size{static_cast<float>(checked->width), static_cast<float>(checked->height)};
	addFrame(frame,
		Picture::ofFile(size, [file](int width, int height) { return readPixels(file, width, height); }));
	return frame;
}
