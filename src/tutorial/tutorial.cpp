#include "tutorial/tutorial.h"

#include "tutorial/guide.h"

void loadTutorial()
{
	loadGuide();
	addFirstLessons();
	addLaterLessons();
	addBoosterLessons();
	addPanelLessons();
}
