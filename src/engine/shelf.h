// Drawing a large picture from its shapes takes long: a page of the map a third of a second. So finished ones
// are put on a shelf, a folder of this installation, where the next start finds them; and helpers draw beside
// the game what is not there yet.
#pragma once

#include "engine/pixels.h"

#include <functional>
#include <future>
#include <string>
#include <string_view>

// The name of these shapes on the shelf: others are another picture.
std::string shelfName(std::string_view shapes);

// None when it is not there in this size, or damaged. Any thread may ask.
std::shared_ptr<Pixels> fromShelf(const std::string& name, int width, int height);
bool isOnShelf(const std::string& name, int width, int height);
void putOnShelf(const std::string& name, const Pixels& picture);

// Without helpers, as in a game that has no window, everything is drawn when it is needed.
void startHelpers();
void stopHelpers(); // what they have not begun is dropped
bool helpersWork();

using DrawJob = std::function<std::shared_ptr<Pixels>()>;
std::shared_future<std::shared_ptr<Pixels>> askHelpers(DrawJob job, bool urgent);
