// The river with its levels: a long list of pages, of which only those in sight exist. A page is built anew
// each time it comes into view, from what the player has reached.
#pragma once

#include "engine/scene/node.h"

constexpr int map_visible_height = 650; // more than most screens show: the next page is there early

void createMapTableView();
void rebuildPages();

// Brings a level to the lower part of the screen, so that what comes next is in sight.
void moveship(int level, float seconds = 0);

void glideIn(float from, float seconds); // the river comes to rest where it stands now

Node* pageOf(int level); // none while it is out of sight
Node* levelNode(int level);
void revealLevel(int level); // its lock springs open, where it is in sight

// The player has scrolled away from the boat: a button leads back.
void refreshHomeButton();
