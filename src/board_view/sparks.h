// Particles: petals, splinters, drops and light. One node a layer draws all of them. A particle's place is
// computed from when and how it was thrown, so it costs nothing unless it is drawn.
#pragma once

#include "engine/geometry.h"

#include <string>
#include <vector>

class Node;

struct Spray
{
	std::vector<std::string> frames;
	int count = 6;
	float seconds = 0.6f; // a piece lives this long, give or take a quarter
	float speed = 130;    // points a second at the start; the air slows it down
	float gravity = -180;
	float start_scale = 1;
	float end_scale = 0.4f;
	float spin = 300;     // degrees a second, either way
	float area = 5;       // pieces start within this radius
	float direction = 90; // degrees, counter-clockwise from the right
	float spread = 360;
	bool light = false;
};

// Throws particles from a place on the board. A `Spray` must be a constant: particles in the air keep a
// pointer to it.
void spray(const Spray& spray, Point board_point, Color tint = {}, float delay = 0);
