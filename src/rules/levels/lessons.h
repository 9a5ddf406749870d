// What game and server both know of the lessons.
#pragma once

inline bool ENABLE_ROOKIE2 = true; // lessons are on

constexpr int last_lesson_level = 1020; // of the landing, where one thing after the other is taught
