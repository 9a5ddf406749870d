#include "engine/draw/disk_cache.h"

#include "core/files.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdio>
#include <cstring>
#include <deque>
#include <fstream>
#include <mutex>
#include <thread>
#include <vector>

namespace
{
constexpr char kind[4] = {'L', 'P', '0', '1'};     // changes when the packing does
constexpr std::uintmax_t cache_bytes = 256u << 20; // older pictures go when it is fuller
constexpr unsigned most_workers = 4;

std::filesystem::path cache_folder;

struct Header
{
	char kind[4];
	std::int32_t width, height;
	std::uint32_t bytes;
	std::uint64_t check;
};

// A fast hash for cache keys and checksums; not cryptographic.
std::uint64_t checkSum(std::string_view text, std::uint64_t sum = 0xcbf29ce484222325u)
{
	for (const char letter : text)
		sum = (sum ^ static_cast<unsigned char>(letter)) * 0x100000001b3u;
	return sum;
}

std::filesystem::path placeOf(const std::string& name, int width, int height)
{
	return cache_folder / (name + "_" + std::to_string(width) + "x" + std::to_string(height));
}

// --- packing: each pixel by what it differs from the one before ---

constexpr unsigned char longest_run = 127; // 0 .. 127: the last pixel again, this number + 1 times
constexpr unsigned char near = 128;        // 128 .. 191: 2 bits a colour
constexpr unsigned char alike = 192;       // 192 .. 254: green by up to 31, red and blue follow it nearly
constexpr unsigned char other = 255;       // four bytes of its own

struct Step
{
	int red, green, blue;
	bool same_opacity;
};

Step stepBetween(std::uint32_t from, std::uint32_t to)
{
	const auto channel = [&](int shift)
	{ return static_cast<int>(static_cast<std::int8_t>(((to >> shift) & 255u) - ((from >> shift) & 255u))); };
	return {channel(16), channel(8), channel(0), from >> 24 == to >> 24};
}

std::uint32_t stepped(std::uint32_t from, int red, int green, int blue)
{
	const auto channel = [from](int shift, int step)
	{ return (((from >> shift) + static_cast<unsigned>(step)) & 255u) << shift; };
	return (from & 0xff000000u) | channel(16, red) | channel(8, green) | channel(0, blue);
}

std::string pack(const Pixels& picture)
{
	std::string packed;
	std::uint32_t last = 0;
	int run = 0;
	const auto add = [&packed](int byte) { packed += static_cast<char>(byte); };
	const auto endRun = [&]
	{
		if (run > 0)
			add(run - 1);
		run = 0;
	};
	const auto within = [](int value, int low, int high) { return value >= low && value <= high; };
	for (int y = 0; y < picture.height(); ++y)
		for (int x = 0; x < picture.width(); ++x)
		{
			const std::uint32_t pixel = *picture.at(x, y);
			if (pixel == last)
			{
				if (++run > longest_run)
					endRun();
				continue;
			}
			endRun();
			const Step step = stepBetween(last, pixel);
			const int red = step.red - step.green, blue = step.blue - step.green;
			if (step.same_opacity && within(step.red, -2, 1) && within(step.green, -2, 1) &&
				within(step.blue, -2, 1))
				add(near + (step.red + 2) * 16 + (step.green + 2) * 4 + step.blue + 2);
			else if (step.same_opacity && within(step.green, -31, 31) && within(red, -8, 7) &&
				within(blue, -8, 7))
			{
				add(alike + step.green + 31);
				add((red + 8) * 16 + blue + 8);
			}
			else
			{
				add(other);
				packed.append(reinterpret_cast<const char*>(&pixel), sizeof(pixel));
			}
			last = pixel;
		}
	endRun();
	return packed;
}

std::shared_ptr<Pixels> unpack(std::string_view packed, int width, int height)
{
	auto picture = std::make_shared<Pixels>(width, height);
	const char *byte = packed.data(), *end = byte + packed.size();
	std::uint32_t pixel = 0;
	int run = 0;
	for (int y = 0; y < height; ++y)
		for (std::uint32_t *place = picture->at(0, y), *row_end = place + width; place != row_end; ++place)
		{
			if (run > 0)
				--run;
			else if (byte == end)
				return nullptr;
			else if (const auto code = static_cast<unsigned char>(*byte++); code <= longest_run)
				run = code;
			else if (code < alike)
				pixel = stepped(pixel, (code >> 4 & 3) - 2, (code >> 2 & 3) - 2, (code & 3) - 2);
			else if (code < other && byte != end)
			{
				const auto more = static_cast<unsigned char>(*byte++);
				const int green = code - alike - 31;
				pixel = stepped(pixel, green + (more >> 4) - 8, green, green + (more & 15) - 8);
			}
			else if (end - byte >= static_cast<std::ptrdiff_t>(sizeof(pixel)))
			{
				std::memcpy(&pixel, byte, sizeof(pixel));
				byte += sizeof(pixel);
			}
			else
				return nullptr;
			*place = pixel;
		}
	picture->findOpaque();
	return picture;
}

// --- workers ---

struct Workers
{
	std::mutex lock;
	std::condition_variable news;
	std::deque<std::packaged_task<std::shared_ptr<Pixels>()>> jobs;
	std::vector<std::thread> threads;
	bool stop = false;

	~Workers() { end(); }

	void work()
	{
		while (true)
		{
			std::unique_lock guard(lock);
			news.wait(guard, [this] { return stop || !jobs.empty(); });
			if (stop)
				return;
			auto job = std::move(jobs.front());
			jobs.pop_front();
			guard.unlock();
			job();
		}
	}

	void end()
	{
		{
			const std::lock_guard guard(lock);
			stop = true;
		}
		news.notify_all();
		for (std::thread& thread : threads)
			thread.join();
		threads.clear();
		jobs.clear();
	}
};
Workers workers;

// With a heap for each worker, each would keep the memory of the map's pages that it once drew, where no
// other can use it.
void shareOneHeap()
{
#ifdef __GLIBC__
	mallopt(M_ARENA_MAX, 1);
#endif
}

void makeRoom()
{
	struct Kept
	{
		std::filesystem::file_time_type time;
		std::uintmax_t bytes;
		std::filesystem::path file;
	};
	std::vector<Kept> all;
	std::uintmax_t bytes = 0;
	std::error_code failed;
	for (const auto& entry : std::filesystem::directory_iterator(cache_folder, failed))
	{
		all.push_back({entry.last_write_time(failed), entry.file_size(failed), entry.path()});
		bytes += all.back().bytes;
	}
	if (bytes <= cache_bytes)
		return;
	std::sort(all.begin(), all.end(), [](const Kept& a, const Kept& b) { return a.time < b.time; });
	for (const Kept& kept : all)
		if (bytes > cache_bytes / 2 && std::filesystem::remove(kept.file, failed))
			bytes -= kept.bytes;
}
}

void keepPicturesIn(const std::filesystem::path& folder)
{
	cache_folder = folder;
	if (folder.empty())
		return;
	std::error_code failed;
	std::filesystem::create_directories(folder, failed);
	makeRoom();
}

std::string diskCacheKey(std::string_view shapes)
{
	char name[17];
	std::snprintf(name, sizeof(name), "%016llx", static_cast<unsigned long long>(checkSum(shapes)));
	return name;
}

bool isInDiskCache(const std::string& name, int width, int height)
{
	std::error_code failed;
	return std::filesystem::exists(placeOf(name, width, height), failed);
}

std::shared_ptr<Pixels> readFromDiskCache(const std::string& name, int width, int height)
{
	const auto text = cache_folder.empty() ? std::nullopt : readFile(placeOf(name, width, height));
	Header header;
	if (!text || text->size() < sizeof(header))
		return nullptr;
	std::memcpy(&header, text->data(), sizeof(header));
	const std::string_view packed = std::string_view(*text).substr(sizeof(header));
	if (std::memcmp(header.kind, kind, sizeof(kind)) != 0 || header.width != width ||
		header.height != height || header.bytes != packed.size() || header.check != checkSum(packed))
		return nullptr;
	return unpack(packed, width, height);
}

void writeToDiskCache(const std::string& name, const Pixels& picture)
{
	if (cache_folder.empty())
		return;
	const std::string packed = pack(picture);
	Header header{
		{}, picture.width(), picture.height(), static_cast<std::uint32_t>(packed.size()), checkSum(packed)};
	std::memcpy(header.kind, kind, sizeof(kind));
	// Two games, or two workers, may be at the same picture: each writes a file of its own and renames it. No
	// wait for the disk: a torn picture is found out and drawn anew.
	static std::atomic<unsigned> number = 0;
	const std::filesystem::path file = placeOf(name, picture.width(), picture.height());
	const std::filesystem::path beside =
		file.string() + "." + std::to_string(::getpid()) + "_" + std::to_string(++number);
	std::ofstream out(beside, std::ios::binary);
	out.write(reinterpret_cast<const char*>(&header), sizeof(header));
	out.write(packed.data(), static_cast<std::streamsize>(packed.size()));
	out.close();
	std::error_code failed;
	if (out)
		std::filesystem::rename(beside, file, failed);
	if (!out || failed)
		std::filesystem::remove(beside, failed);
}

void startWorkerThreads()
{
	if (hasWorkerThreads())
		return;
	workers.stop = false;
	shareOneHeap();
	const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, most_workers);
	for (unsigned i = 0; i < count; ++i)
		workers.threads.emplace_back([] { workers.work(); });
}

void stopWorkerThreads()
{
	workers.end();
}

bool hasWorkerThreads()
{
	return !workers.threads.empty();
}

std::shared_future<std::shared_ptr<Pixels>> runOnWorkerThread(DrawJob job, bool urgent)
{
	std::packaged_task<std::shared_ptr<Pixels>()> task(std::move(job));
	auto result = task.get_future().share();
	{
		const std::lock_guard guard(workers.lock);
		if (urgent)
			workers.jobs.push_front(std::move(task));
		else
			workers.jobs.push_back(std::move(task));
	}
	workers.news.notify_one();
	return result;
}
