#include "board/obstacles/storm.h"

StormSettings readStorm(const Field& field)
{
	return {field["type"].oneOf({pTYPE_Element_Barrier, pBuffer_TYPE_Freeze, pBuffer_TYPE_IceCube}),
		field["step"].atLeast(1), field["count"].atLeast(1)};
}
