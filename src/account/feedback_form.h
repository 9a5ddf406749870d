// The feedback form: a problem report, which takes the player's data along, or a suggestion. The form's first
// page has the sound switches and shows the game's version.
#pragma once

void loadFeedbackForm(); // the module: its buttons
