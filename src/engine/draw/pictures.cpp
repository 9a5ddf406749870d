#include "engine/draw/pictures.h"

#include "core/assets.h"
#include "core/log.h"
#include "engine/draw/canvas.h"
#include "engine/draw/disk_cache.h"
#include "engine/draw/svg.h"

#include <malloc.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <iterator>
#include <optional>
#include <unordered_map>
#include <utility>

namespace
{
constexpr int largest_side = 4096;  // pixels; more than any window needs
constexpr long rest_frames = 6;     // a size that stays for so many frames is no animation
constexpr int exact_a_frame = 2;    // sharpened versions made in one frame, so that none takes long
constexpr long forget_frames = 600; // unused for so many frames: ten seconds
constexpr long forget_soon_frames = 30;
constexpr std::size_t roomy_bytes = 48u << 20; // beyond this, unused pictures go soon
constexpr int slow_pixels = 160'000;           // so many take longer to draw than a frame may take
constexpr float most_waited_for = 640 * 640;   // pixels of a file
constexpr int coarseness = 4;                  // of what is shown while a worker draws: 16 times as fast

long frame_count = 0;
int made_exact = 0;
bool always_exact = false;
float density = 2; // pixels for each design point

// On a screen that has just opened, pictures that would hold up the frame come in the next ones: a quarter of
// the time from frame to frame is theirs, however fast the computer is.
using Clock = std::chrono::steady_clock;
constexpr int share_of_new_pictures = 4;
constexpr Clock::duration longest_frame = std::chrono::milliseconds(100);
Clock::time_point frame_began;
Clock::duration for_new_pictures{}, spent_on_new_pictures{};

struct NewPictureTimer // also within another one: no time counts twice
{
	~NewPictureTimer() { spent_on_new_pictures = before + (Clock::now() - began); }

	Clock::duration before = spent_on_new_pictures;
	Clock::time_point began = Clock::now();
};

struct Hash
{
	using is_transparent = void;
	std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>{}(text); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

ByName<std::optional<Picture>> art; // none: not found
ByName<Picture> kept;

bool isSlow(int width, int height)
{
	return width * height >= slow_pixels;
}

int wholePixels(float length)
{
	return static_cast<int>(std::lround(std::clamp(length, 1.0f, static_cast<float>(largest_side))));
}

// --- art ---

// Large pictures come and go as the map scrolls. On the heap they would leave holes that
// the next one doesn't fit.
void keepLargePicturesApart()
{
#ifdef __GLIBC__
	mallopt(M_MMAP_THRESHOLD, 1 << 20);
	mallopt(M_TRIM_THRESHOLD, 32 << 20);
#endif
}

// Handing a large picture's memory back to the system takes milliseconds.
void freeOnWorker(PixelsPtr pixels, std::shared_future<std::shared_ptr<Pixels>> coming)
{
	if (!hasWorkerThreads())
		return;
	if (pixels)
		pixels->texture.reset(); // only this thread may speak to the graphics card
	runOnWorkerThread(
		[pixels = std::move(pixels), coming = std::move(coming)]() mutable
		{
			pixels.reset();
			coming = {};
			return std::shared_ptr<Pixels>();
		},
		true);
}

std::filesystem::path artFile(std::string_view frame)
{
	return assetFile("art/" + std::string(frame) + ".svg");
}

// From the disk cache, or else from its shapes. Touches nothing that others use: worker threads run it too.
std::shared_ptr<Pixels> drawArt(const std::filesystem::path& file, int width, int height)
{
	const auto shapes = readShapes(file);
	if (!shapes)
		return nullptr;
	if (auto cached = readFromDiskCache(shapes->cache_key, width, height))
		return cached;
	auto pixels = rasterised(*shapes, width, height);
	if (pixels && pixels->width() == width && pixels->height() == height)
		writeToDiskCache(shapes->cache_key, *pixels);
	return pixels;
}

// Without the shapes that follow the file's comment "details", if it has one.
std::shared_ptr<Pixels> sketchArt(const std::filesystem::path& file, int width, int height)
{
	auto shapes = readShapes(file);
	if (!shapes)
		return nullptr;
	if (const std::size_t details = shapes->body.find("<!-- details -->"); details != std::string::npos)
		shapes->body = shapes->body.substr(0, details) + "</svg>";
	return rasterised(*shapes, width, height);
}

std::string_view plainName(std::string_view frame)
{
	return frame.ends_with(".png") ? frame.substr(0, frame.size() - 4) : frame;
}

bool isPlainFileName(std::string_view name)
{
	return !name.empty() && name.find("..") == std::string_view::npos && name.front() != '/';
}

// --- panels ---

struct Panel
{
	Size frame_size, size;
	float corner;
};

// Nine parts: corners as they are, edges stretched along, the middle both ways. `frame` gives the frame's
// pixels in the size that the panel needs.
template <class Frame>
std::shared_ptr<Pixels> stretched(const Panel& shape, const Frame& frame, int width, int height)
{
	const float density_x = static_cast<float>(width) / shape.size.width;
	const float density_y = static_cast<float>(height) / shape.size.height;
	const PixelsPtr drawn = frame(
		wholePixels(shape.frame_size.width * density_x), wholePixels(shape.frame_size.height * density_y));
	if (!drawn)
		return nullptr;
	auto panel = std::make_shared<Pixels>(width, height);
	// Cuts lie between pixels: one that runs through a pixel leaves it to neither part, and shows as a seam.
	const auto cuts = [](float fixed, int pixels)
	{
		const auto whole = static_cast<float>(pixels);
		fixed = std::min(std::round(fixed), std::floor((whole - 1) / 2));
		return std::array{0.0f, fixed, whole - fixed, whole};
	};
	const auto from_x = cuts(shape.corner * density_x, drawn->width());
	const auto from_y = cuts(shape.corner * density_y, drawn->height());
	const auto to_x = cuts(from_x[1], width);
	const auto to_y = cuts(from_y[1], height);
	for (std::size_t row = 0; row < 3; ++row)
		for (std::size_t column = 0; column < 3; ++column)
		{
			const Rect part{from_x[column], from_y[row], from_x[column + 1] - from_x[column],
				from_y[row + 1] - from_y[row]};
			if (part.width <= 0 || part.height <= 0)
				continue;
			const float stretch_x = (to_x[column + 1] - to_x[column]) / part.width;
			const float stretch_y = (to_y[row + 1] - to_y[row]) / part.height;
			const Transform place{stretch_x, 0, 0, stretch_y, to_x[column] - part.x * stretch_x,
				to_y[row] - part.y * stretch_y};
			warpPixels(*panel, panel->box(), *drawn, part, place, {});
		}
	panel->findOpaque();
	return panel;
}
}

bool isFrameFull()
{
	return spent_on_new_pictures > for_new_pictures && !always_exact && hasWorkerThreads();
}

// --- versions of one picture ---

Picture Picture::ofFile(Size shape_size, Maker make)
{
	Picture picture(shape_size, std::move(make), [](int, int) { return nullptr; });
	picture.is_file_ = true;
	return picture;
}

// A screenshot waits for the pictures in it, and `exact` for its own, but neither for a large picture file.
bool Picture::mayWait() const
{
	return always_exact && !(is_file_ && size_.width * size_.height > most_waited_for);
}

void Picture::order(int width, int height)
{
	const auto job = [make = make_, width, height] { return make(width, height); };
	versions_.push_back({width, height, nullptr, frame_count, runOnWorkerThread(job, true)});
}

void Picture::prepare(float width, float height)
{
	if (!find_ || !hasWorkerThreads())
		return;
	const int whole_width = wholePixels(width), whole_height = wholePixels(height);
	Version* version = similar(whole_width, whole_height);
	if (!version)
	{
		order(whole_width, whole_height);
		version = &versions_.back();
	}
	version->last_used = frame_count;
}

// Workers rasterise picture files, large art, and smaller art that has another version to show meanwhile.
// Texts and the smallest art don't wait for them.
bool Picture::isLeftToWorkers(int width, int height)
{
	constexpr int quick_pixels = slow_pixels / 16;
	return find_ && !mayWait() && hasWorkerThreads() &&
		(is_file_ || isSlow(width, height) || (width * height >= quick_pixels && stretchable(width)));
}

PixelsPtr Picture::add(int width, int height)
{
	if (isLeftToWorkers(width, height))
	{
		order(width, height);
		return standIn(width, height);
	}
	if (isFrameFull())
		return stretchable(width); // or nothing
	versions_.push_back({width, height, makeNow(width, height), frame_count, {}});
	return versions_.back().pixels;
}

PixelsPtr Picture::makeNow(int width, int height)
{
	const NewPictureTimer timer;
	PixelsPtr pixels = find_ ? find_(width, height) : nullptr;
	return pixels ? pixels : make_(width, height);
}

PixelsPtr Picture::pixelsOf(Version& version)
{
	version.last_used = frame_count;
	if (!version.coming.valid())
		return version.pixels;
	if (mayWait() || version.coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
		version.pixels = version.coming.get();
	else if (is_file_ || isSlow(version.width, version.height) || stretchable(version.width) || isFrameFull())
		return standIn(version.width, version.height);
	else
		version.pixels = makeNow(version.width, version.height);
	version.coming = {};
	return version.pixels;
}

// Another version that can be stretched to this width, for the moment.
PixelsPtr Picture::stretchable(int width)
{
	for (Version& version : versions_)
		if (version.pixels && (is_file_ || version.width * coarseness >= width))
		{
			version.last_used = frame_count;
			return version.pixels;
		}
	return nullptr;
}

PixelsPtr Picture::standIn(int width, int height)
{
	if (PixelsPtr pixels = stretchable(width); pixels || is_file_)
		return pixels;
	if (!isSlow(width, height))
		return nullptr; // it comes in the next frame or two
	if (!sketched_.pixels)
		sketched_.pixels =
			(sketch_ ? sketch_ : make_)(std::max(width / coarseness, 1), std::max(height / coarseness, 1));
	sketched_.last_used = frame_count;
	return sketched_.pixels;
}

PixelsPtr Picture::exact(float width, float height)
{
	const bool before = std::exchange(always_exact, true);
	PixelsPtr pixels = fit(width, height);
	always_exact = before;
	return pixels;
}

// Has this size been asked for in several frames running?
bool Picture::restsNow(int width, int height)
{
	std::erase_if(wishes_, [](const Wish& wish) { return wish.last_asked < frame_count - 1; });
	const auto same = [&](const Wish& wish) { return wish.width == width && wish.height == height; };
	const auto wish = std::find_if(wishes_.begin(), wishes_.end(), same);
	if (wish == wishes_.end())
	{
		wishes_.push_back({width, height, frame_count, frame_count});
		return false;
	}
	wish->last_asked = frame_count;
	return frame_count - wish->first_asked >= rest_frames && made_exact++ < exact_a_frame;
}

PixelsPtr Picture::ofSize(int width, int height)
{
	for (Version& version : versions_)
		if (version.width == width && version.height == height)
			return pixelsOf(version);
	return add(width, height);
}

// The version of exactly this size, or else the smallest that looks nearly the same.
Picture::Version* Picture::similar(int width, int height)
{
	Version* near = nullptr;
	for (Version& version : versions_)
	{
		if (version.width == width && version.height == height)
			return &version;
		const auto does = [](int has, int wanted) { return has * 10 >= wanted * 9 && has <= wanted * 2 + 4; };
		if (does(version.width, width) && does(version.height, height) &&
			(!near || version.width < near->width))
			near = &version;
	}
	return near;
}

// Which version is shown:
// 1. The one of exactly this size. If it is missing, it is made for an unscaled picture, for a screenshot,
//    and once the picture has kept this size for `rest_frames`.
// 2. Before that, while the picture grows or shrinks, one of a similar size. If there is none, one is made,
//    in one of a few sizes.
// 3. Until that version is made, by a worker thread or in a frame that has time for it: any other that is not
//    too coarse (of a picture file, any at all). If there is none, the sketch of large art while a worker
//    thread is at it, else nothing.
PixelsPtr Picture::fit(float width, float height)
{
	const int exact_width = wholePixels(width), exact_height = wholePixels(height);
	Version* near = similar(exact_width, exact_height);
	if (near && near->width == exact_width && near->height == exact_height)
		return pixelsOf(*near);

	// The size at which a picture that is not scaled stands on this screen.
	const float rest_width = size_.width * density, rest_height = size_.height * density;
	const int own_width = wholePixels(rest_width), own_height = wholePixels(rest_height);
	const bool is_unscaled = exact_width == own_width && exact_height == own_height;
	if (always_exact || is_unscaled || restsNow(exact_width, exact_height))
		return add(exact_width, exact_height);
	if (near)
		return pixelsOf(*near);
	// What grows on its way is stretched: nobody sees it sharply, and drawing it large takes long.
	if (exact_width > own_width && exact_height > own_height)
		return ofSize(own_width, own_height);
	// Steps of two, each side by itself: enough for every size on the way.
	const auto step = [&](float rest, int wanted)
	{ return wholePixels(rest * std::exp2(std::ceil(std::log2(static_cast<float>(wanted) * 0.9f / rest)))); };
	return ofSize(step(rest_width, exact_width), step(rest_height, exact_height));
}

std::size_t Picture::forgetUnused(long before_frame)
{
	const auto is_unused = [&](const Version& version) { return version.last_used < before_frame; };
	for (Version& version : versions_)
		if (is_unused(version) && isSlow(version.width, version.height))
			freeOnWorker(std::move(version.pixels), std::move(version.coming));
	std::erase_if(versions_, is_unused);
	if (sketched_.last_used < before_frame)
		sketched_ = {};
	std::size_t bytes = 0;
	for (const Version& version : versions_) // one that is coming counts as well
		bytes += static_cast<std::size_t>(version.width * version.height) * sizeof(std::uint32_t);
	return bytes;
}

// --- all pictures ---

Picture* artPicture(std::string_view frame)
{
	const std::string_view name = plainName(frame);
	if (const auto found = art.find(name); found != art.end())
		return found->second ? &*found->second : nullptr;
	if (art.empty())
		keepLargePicturesApart();
	std::optional<Picture>& picture = art[std::string(name)];
	if (name.empty())
		return nullptr;
	if (const auto shapes = isPlainFileName(name) ? readShapes(artFile(name)) : std::nullopt)
		picture.emplace(
			shapes->size, [file = artFile(name)](int width, int height)
			{ return drawArt(file, width, height); }, [cache_key = shapes->cache_key](int width, int height)
			{ return readFromDiskCache(cache_key, width, height); },
			[file = artFile(name)](int width, int height) { return sketchArt(file, width, height); });
	else
		logMissing("picture", frame);
	return picture ? &*picture : nullptr;
}

void prepareArt(std::string_view frame)
{
	if (Picture* picture = artPicture(frame))
		picture->prepare(picture->size().width * density, picture->size().height * density);
}

void addFrame(const std::string& frame, Picture picture)
{
	if (std::optional<Picture>& known = art[frame]; !known)
		known = std::move(picture);
}

Picture* panelPicture(std::string_view frame, Size size, float corner)
{
	Picture* source = artPicture(frame);
	if (!source || size.width <= 0 || size.height <= 0)
		return nullptr;
	const std::string name = joinedText("panel", plainName(frame), size.width, size.height, corner);
	return &keptPicture(name,
		[&]
		{
			const Panel panel{source->size(), size, corner};
			// Panels of one frame share its pixels, but a worker thread has to draw its own.
			const auto from_shared = [source, panel](int width, int height)
			{
				return stretched(
					panel, [source](int x, int y) { return source->exact(x, y); }, width, height);
			};
			return Picture(
				size, [make = source->maker(), panel](int width, int height)
				{ return stretched(panel, make, width, height); },
				[from_shared](int width, int height)
				{
					return isSlow(width, height) && hasWorkerThreads() ? nullptr : from_shared(width, height);
				},
				from_shared);
		});
}

Picture& keptPicture(const std::string& name, const std::function<Picture()>& begin)
{
	const auto found = kept.find(name);
	return found != kept.end() ? found->second : kept.emplace(name, begin()).first->second;
}

void beginPictureFrame(float pixels_a_point)
{
	density = pixels_a_point;
	++frame_count;
	made_exact = 0;
	const Clock::time_point now = Clock::now();
	for_new_pictures = std::min(now - std::exchange(frame_began, now), longest_frame) / share_of_new_pictures;
	spent_on_new_pictures = {};
}

void drawPicturesExactly(bool on)
{
	always_exact = on;
}

void forgetAllPictures()
{
	art.clear();
	kept.clear();
}

void forgetUnusedPictures()
{
	const auto forget = [](long frames)
	{
		std::size_t bytes = 0;
		for (auto& [name, picture] : art)
			if (picture)
				bytes += picture->forgetUnused(frame_count - frames);
		for (auto entry = kept.begin(); entry != kept.end();)
		{
			const std::size_t used = entry->second.forgetUnused(frame_count - frames);
			bytes += used;
			entry = used == 0 ? kept.erase(entry) : std::next(entry);
		}
		return bytes;
	};
	if (forget(forget_frames) > roomy_bytes)
		forget(forget_soon_frames);
}

void drawArtAhead()
{
	std::error_code failed;
	for (const auto& entry : std::filesystem::directory_iterator(artFile("").parent_path(), failed))
		runOnWorkerThread(
			[file = entry.path(), scale = density]() -> std::shared_ptr<Pixels>
			{
				const auto shapes = readShapes(file);
				if (!shapes)
					return nullptr;
				const int width = wholePixels(shapes->size.width * scale);
				const int height = wholePixels(shapes->size.height * scale);
				if (!isInDiskCache(shapes->cache_key, width, height))
					drawArt(file, width, height);
				return nullptr;
			},
			false);
}

Size frameSize(std::string_view frame)
{
	const Picture* picture = artPicture(frame);
	return picture ? picture->size() : Size{};
}

bool frameExists(std::string_view frame)
{
	const std::string_view name = plainName(frame);
	const auto found = art.find(name);
	return found != art.end() ? found->second.has_value()
							  : isPlainFileName(name) && std::filesystem::exists(artFile(name));
}
