// Jumpers ride on a piece. One kind goes when it is hit, the other gets ready to split.
#include "board_view/obstacles/looks.h"

namespace
{
double swell(const layerHit& hit)
{
	return weakenLayer(hit, "Timeline4");
}
}

const LayerLook jumper_look{
	.layout = "Element06", .z = 47, .splinters = &loose_leaves, .sound = "QV_tornado.mp3"};
const LayerLook splitting_jumper_look{
	.layout = "Element06.1", .z = 47, .splinters = &loose_leaves, .hit = swell};
