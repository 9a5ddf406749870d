// What a burst has scattered, or a door gives back, springs up on its cell.
#include "board/obstacles/scatter.h"

#include "board_view/obstacles/motions.h"

void playLayerArrives(Layer& layer)
{
	for (Node* node : {layer.node.get(), layer.node2.get()})
		if (node)
			springUp(*node);
}
