// One full-screen scene at a time. A change takes effect at the next frame: first comes the old scene's exit
// event, then the new scene's enter event. A replaced scene survives if a NodePtr to it is kept.
#pragma once

#include "engine/scene/node.h"

NodePtr runningScene();           // the scene on the screen; none before the first
void runScene(NodePtr scene);     // the first one; otherwise like replaceScene
void replaceScene(NodePtr scene); // drops pushed scenes as well, without entering those below
void pushScene(NodePtr scene);    // over the running one, which comes back after popScene
void popScene();                  // nothing when there is no scene below
int pushedScenes();               // how many wait below the one on the screen (changes asked for included)

// For the frame loop: makes the changes that were asked for.
void changeScenes();
bool sceneChangeWaits();
void dropAllScenes(); // at the end of the app, and between tests
