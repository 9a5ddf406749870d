// Small popups that several screens share: what was gained, the social account's prompt, notices that are
// noted in one place and shown on the map, and the bubble beside the map's buttons.
#pragma once

void loadHints(); // the module: its names, and no popup
