// Every layout is drawn for 320 x 480 points, and the window stretches that area over itself. On a window of
// another shape each scene is compressed back, so that round things stay round; what is left over is filled:
// above and below by the scene's own bands, which move to the edges, and at the sides by two posts
// and the wall that they belong to.
#pragma once

#include "engine/scene/node.h"

#include <optional>

struct ScreenFit
{
	float TW = 320;
	float TH = 480;
	bool SNB = true;         // the window has the design's own shape
	std::optional<bool> SVB; // taller than that, or wider; nothing when neither
	float SAS = 1;           // how far the stretched axis is compressed back
};
inline ScreenFit ScreenAdaptTable;

constexpr float board_rise_on_tall_screens = 17; // most bubbles of the lessons rise with it
constexpr float tall_bar_share = 0.65f; // how far into the room below the board the booster bar moves down

void measureScreen();
float tallScreenMargin(); // points that the screen shows above the design area, and as many below
void sceneNewReplaceAdpat(Node& scene, bool side_bars = true);
void fitToTallScreen(Node& overlay); // for what lies on the scene itself: toasts, notices
