// What the player is told about the account and its data: what was gained, what has become of the progress,
// that saving fails. The social account's prompt also asks.
#pragma once

void loadNotices(); // the module: its names, and no popup
