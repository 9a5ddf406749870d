#include "engine/draw/canvas.h"
#include "engine/draw/disk_cache.h"
#include "engine/draw/pictures.h"
#include "own_folder.h"

#include <gtest/gtest.h>

#include <atomic>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <thread>

TEST(DiskCache, APictureComesBackAsItWasAndADamagedOneNotAtAll)
{
	const auto folder = ownFolder("lotus_disk_cache");
	std::filesystem::remove_all(folder);
	keepPicturesIn(folder);

	// Plain areas, soft changes, hard edges and noise: every way of packing has its turn.
	Pixels drawn(67, 41);
	std::uint32_t noise = 1;
	for (int y = 0; y < 41; ++y)
		for (int x = 0; x < 67; ++x)
		{
			noise = noise * 1664525 + 1013904223;
			const auto step = static_cast<std::uint32_t>(x);
			*drawn.at(x, y) = y < 10 ? 0xff336699u
				: y < 20             ? 0xff000000u + step * 0x010101u
				: y < 30             ? 0x80000000u + step * 0x07080au
									 : noise;
		}
	const std::string name = diskCacheKey("<svg/>");
	writeToDiskCache(name, drawn);
	const auto found = readFromDiskCache(name, 67, 41);
	ASSERT_TRUE(found);
	EXPECT_EQ(std::memcmp(found->at(-1, -1), drawn.at(-1, -1), drawn.bytes()), 0);
	EXPECT_FALSE(readFromDiskCache(name, 41, 67));
	EXPECT_FALSE(readFromDiskCache(diskCacheKey("<svg />"), 67, 41));

	const std::filesystem::path file = std::filesystem::directory_iterator(folder)->path();
	{
		std::fstream damage(file, std::ios::in | std::ios::out | std::ios::binary);
		damage.seekp(100);
		damage.put('\x7f');
	}
	EXPECT_FALSE(readFromDiskCache(name, 67, 41));
	std::filesystem::resize_file(file, 60);
	EXPECT_FALSE(readFromDiskCache(name, 67, 41));
	keepPicturesIn({});
}

TEST(DiskCache, ALargePictureIsOnlySketchedUntilAWorkerThreadHasDrawnIt)
{
	std::atomic<int> made = 0, made_in_frame = 0;
	std::promise<void> may_finish;
	const auto make = [&, frame_thread = std::this_thread::get_id(),
						  finish = may_finish.get_future().share()](int width, int height)
	{
		if (std::this_thread::get_id() == frame_thread)
			++made_in_frame;
		else
			finish.wait();
		++made;
		return std::make_shared<Pixels>(width, height);
	};
	const auto not_cached = [](int, int) { return nullptr; };
	const auto sketch = [](int width, int height) { return std::make_shared<Pixels>(width, height); };
	Picture page({320, 1136}, make, not_cached, sketch);
	startWorkerThreads();
	page.prepare(640, 2272);
	EXPECT_LT(page.fit(640, 2272)->width(), 640);
	may_finish.set_value();
	EXPECT_EQ(page.exact(640, 2272)->width(), 640);
	stopWorkerThreads();
	EXPECT_EQ(made, 1);
	EXPECT_EQ(made_in_frame, 0);
}
