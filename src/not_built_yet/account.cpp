#include "runtime/screens/account.h"
#include "not_built_yet/closed_door.h"

void ShowBugFeedback()
{
	notBuiltYet("ShowBugFeedback");
}

void Login08_init(bool)
{
	notBuiltYet("Login08_init");
}

void showUpdatedAwardUI(int, Node*)
{
	notBuiltYet("showUpdatedAwardUI");
}
