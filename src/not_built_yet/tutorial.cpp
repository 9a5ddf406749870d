#include "runtime/screens/tutorial.h"
#include "not_built_yet/closed_door.h"

void ReviewCGAnimation()
{
	notBuiltYet("ReviewCGAnimation");
}
