// The bag: all that the player owns, four to a row. A tap tells about an item, or offers to use it.
#pragma once

class Button;

void loadBag();

void XCmenuhomepageSelector27_122(int index, Button*); // a tap on the cell with this place, from 1
