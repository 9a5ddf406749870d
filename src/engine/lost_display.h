// When the X server ends, by a logout or a crash, Xlib would end the process at once: nothing would be saved,
// and other threads would hang. For a watched window the loss is only noted, and the frame loop ends as if
// the player had closed the window. When a Wayland desktop ends, SDL may read its last events for ever: so
// `readInput` asks `isDisplayLost` before it asks SDL.
#pragma once

struct SDL_Window;

void watchDisplay(SDL_Window* window);
bool isDisplayLost(); // then nothing more may be asked of it
