// The first hour: the guide, and all lessons that it knows.
#pragma once

void loadTutorial(); // the module

void loadOpening();       // the name, and the story in four scenes
void addFirstLessons();   // swipes, special pieces and the first obstacles
void addLaterLessons();   // the creatures further down the river
void addBoosterLessons(); // five boosters, each given and tried
void addPanelLessons();   // on a level's entry panel
