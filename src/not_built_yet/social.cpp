#include "runtime/screens/social.h"
#include "not_built_yet/closed_door.h"

void win05_init(FriendList, std::function<void(const std::vector<std::int64_t>&)>)
{
	notBuiltYet("win05_init");
}

void win0503_init()
{
	notBuiltYet("win0503_init");
}

void win29_init(Node&, int, Point) {}
