#include "runtime/screens/tutorial.h"
#include "board/game.h"
#include "not_built_yet/closed_door.h"
#include "player/link.h"

bool RookieGuider2(std::string_view, Lesson)
{
	return false;
}

const LessonBoard* lessonBoard(int)
{
	return nullptr;
}

bool checkIsRookieStep()
{
	return false;
}

bool IsTimerRookieStages(int)
{
	return false;
}

void checkRookieStage2(int) {}

void ReviewCGAnimation()
{
	notBuiltYet("ReviewCGAnimation");
}

void continueTutorial(std::int64_t) {}
