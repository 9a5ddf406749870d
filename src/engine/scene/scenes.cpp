#include "engine/scene/scenes.h"

#include "engine/scene/animations.h"

#include <utility>
#include <vector>

namespace
{
NodePtr shown;                // on the screen now
std::vector<NodePtr> wanted;  // from the next frame on, the last one on the screen
std::vector<NodePtr> leaving; // replaced: nobody comes back to them
bool change_asked = false;
}

NodePtr runningScene()
{
	return shown;
}

void runScene(NodePtr scene)
{
	replaceScene(std::move(scene));
}

void replaceScene(NodePtr scene)
{
	if (!scene)
		return;
	leaving.insert(leaving.end(), wanted.begin(), wanted.end());
	wanted = {std::move(scene)};
	change_asked = true;
}

void pushScene(NodePtr scene)
{
	if (!scene)
		return;
	wanted.push_back(std::move(scene));
	change_asked = true;
}

void popScene()
{
	if (wanted.size() < 2)
		return;
	leaving.push_back(std::move(wanted.back()));
	wanted.pop_back();
	change_asked = true;
}

int pushedScenes()
{
	return wanted.empty() ? 0 : static_cast<int>(wanted.size()) - 1;
}

bool sceneChangeWaits()
{
	return change_asked;
}

void changeScenes()
{
	if (!std::exchange(change_asked, false))
		return;
	const std::vector<NodePtr> left = std::exchange(leaving, {});
	const NodePtr next = wanted.back();
	const NodePtr before = shown;
	if (before)
		before->exit();
	for (const NodePtr& scene : left)
		scene->leaveScene();
	shown = next;
	next->enter();
}

void dropAllScenes()
{
	if (const NodePtr last = std::exchange(shown, nullptr))
		last->exit();
	wanted.clear();
	leaving.clear();
	change_asked = false;
	forgetAnimations();
}
