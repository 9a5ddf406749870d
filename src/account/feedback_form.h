// A short message to the makers of the game: a problem, which takes the player's data along, or a
// suggestion. The form's first page has the sound switches and tells which game this is.
#pragma once

void loadFeedbackForm(); // the module: its buttons
