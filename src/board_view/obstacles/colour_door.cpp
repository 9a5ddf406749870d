// The spirit house shows the sign of the colour that it takes.
#include "board_view/obstacles/looks.h"

namespace
{
void build(Layer& door)
{
	door.node = &addLayerNode(door);
	if (const int colour = door.info.subType; colour >= 1 && colour <= pNormalMax_ICON)
		showFrame(*door.node, "sign", numbered("Element28_", 8 + 2 * colour));
}
}

const LayerLook colour_door_look{.layout = "Element29", .offset = {18, 37}, .z = 1, .build = build};
