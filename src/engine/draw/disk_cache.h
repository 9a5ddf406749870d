// A disk cache for rasterised pictures, and the worker threads that rasterise. A large picture takes long to
// draw from its shapes: a page of the map a third of a second. So the pixels are stored in a folder of this
// installation, where the next start finds them, and worker threads draw what is not cached yet.
#pragma once

#include "engine/draw/pixels.h"

#include <filesystem>
#include <functional>
#include <future>
#include <string>
#include <string_view>

void keepPicturesIn(const std::filesystem::path& folder); // at start-up; without it nothing is kept

// The cache key of a picture: a hash of its shapes.
std::string diskCacheKey(std::string_view shapes);

// Null when the picture is not cached in this size, or its file is damaged. Thread-safe.
std::shared_ptr<Pixels> readFromDiskCache(const std::string& name, int width, int height);
bool isInDiskCache(const std::string& name, int width, int height);
void writeToDiskCache(const std::string& name, const Pixels& picture);

// Without worker threads, as in a game that has no window, every picture is drawn when it is needed.
void startWorkerThreads();
void stopWorkerThreads(); // jobs that have not begun are dropped
bool hasWorkerThreads();

using DrawJob = std::function<std::shared_ptr<Pixels>()>;
std::shared_future<std::shared_ptr<Pixels>> runOnWorkerThread(DrawJob job, bool urgent);
