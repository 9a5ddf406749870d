// The list of friends.
#pragma once

void loadFriendList();
