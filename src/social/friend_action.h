// The confirmation before something is done for another player.
#pragma once

void loadFriendAction();
