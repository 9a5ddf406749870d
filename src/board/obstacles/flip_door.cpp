#include "board/obstacles/flip_door.h"

void readFlipDoor(const Field& field, LayerInfo& info)
{
	info.isOpen = field["isOpen"].truth(false);
}
