// What game and server both know of the lessons.
#pragma once

inline bool ENABLE_ROOKIE2 = true; // lessons are on
