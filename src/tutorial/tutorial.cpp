#include "tutorial/tutorial.h"

#include "tutorial/guide.h"

void loadTutorial()
{
	loadGuide();
	loadOpening();
	addFirstLessons();
	addLaterLessons();
	addBoosterLessons();
	addPanelLessons();
	linkSteps();
}
