// What game and server both know of the lessons.
#pragma once

inline bool ENABLE_ROOKIE2 = true; // lessons are on

constexpr int rescue_lesson_level = 1009; // explains the rescue mission
constexpr int last_lesson_level = 1020;   // of the first chapter, which teaches one thing after the other
