// What game and server both know of the lessons.
#pragma once

constexpr bool ENABLE_ROOKIE2 = false; // lessons are on
