// The window, or the off-screen picture of a game without one: its size, and how the 320 x 480 design area is
// stretched over it.
#pragma once

#include "engine/geometry.h"

#include <filesystem>
#include <optional>
#include <string_view>

constexpr float design_width = 320;
constexpr float design_height = 480;

struct Screen
{
	int width = 640; // pixels
	int height = 960;

	float scaleX() const { return static_cast<float>(width) / design_width; } // pixels for each design point
	float scaleY() const { return static_cast<float>(height) / design_height; }
};

const Screen& screen();
void setScreen(int width, int height); // a running game only changes its size, never its shape
std::optional<Screen> screenOfSize(std::string_view words); // "450x1000"; none when that is no size

// Draws the running scene over the painter's whole area.
class Painter;
void drawRunningScene(Painter& painter);

// This tree will soon be on the screen: worker threads rasterise its pictures, those of hidden nodes too, and
// this thread some of its texts. Call it ten times a second until then.
class Node;
void prepareToDraw(const Node& root);

// Draws the running scene as it is now into a PNG file, nodes included that were added in this very call.
// False, and a line in the log, when the file cannot be written.
bool takePicture(const std::filesystem::path& file);
// The same of one part of the screen, in design points.
bool takePicture(const std::filesystem::path& file, const Rect& part);
