// Energy, coins, gold and stars over the map. What has changed since the player last looked counts up or down
// before his eyes.
#pragma once

void startTopBar(); // for this visit; energy comes back while the map is open
void showPVEBasicInfor();
void forgetTopBar(); // another player
