#include "runtime/screens/account.h"
#include "not_built_yet/closed_door.h"

void ShowBugFeedback()
{
	notBuiltYet("ShowBugFeedback");
}
