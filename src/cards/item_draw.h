// A draw of equipment for a box, for coins or for gold: the question, the chest that opens, and the result.
#pragma once

class Popup;

void loadItemDraw();
void listenForDraws(const Popup& treasury); // while it is open

void closeDrawConfirmation();
void refreshDraw(); // the data has changed: it may tell the result of a draw whose answer was lost
