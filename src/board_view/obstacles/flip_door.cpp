// A door in the floor, open or shut.
#include "board_view/obstacles/looks.h"

namespace
{
std::string openOrShut(const Layer& door)
{
	return door.info.isOpen ? "Timeline4" : "Timeline1";
}
}

const LayerLook flip_door_look{.layout = "Element22", .offset = {0, -6}, .z = -1, .rest = openOrShut};
