// The spirit house wears the colour that it takes, and shows that animal in its doorway.
#include "board/obstacles/colour_door.h"

#include "board_view/obstacles/looks.h"
#include "board_view/obstacles/motions.h"

namespace
{
void build(Layer& door)
{
	door.node = &addLayerNode(door);
	showDoorColour(door);
}
}

const LayerLook colour_door_look{.layout = "Element29", .offset = {18, 37}, .z = 1, .build = build};

void playColourDoorTurns(const LayerPtr& door)
{
	playThenRest(door, "Timeline3");
}

void showDoorColour(Layer& door)
{
	const int colour = door.info.of<ColourDoor>().subType;
	if (!door.node || colour < 1 || colour > pNormalMax_ICON)
		return;
	showFrame(*door.node, "sign", numbered("Element28_", 8 + 2 * colour));
	showFrame(*door.node, "house", numbered("Element28_", 9 + 2 * colour));
}
