// When an X server goes, because the player has logged out or it has crashed, Xlib ends the process at once:
// nothing would be saved, and other threads would wait for what is gone already. For a watched window it only
// takes note, and the frame loop ends as if the window had been closed. When a Wayland desktop goes, SDL may read
// its last events for ever: so this is asked before SDL is.
#pragma once

struct SDL_Window;

void watchDisplay(SDL_Window* window);
bool isDisplayLost(); // then nothing more may be asked of it
