// The popup in which new friends are found.
#pragma once

void loadFriendSearch();
