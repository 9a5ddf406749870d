// A draw of equipment for a box, for coins or for gold: the question, the chest that opens, and the result.
#pragma once

class Popup;

void loadItemDraw();
void listenForDraws(const Popup& treasury); // while it is open

void closeDrawConfirmation();
void showDrawOfLostAnswer(); // once the server's data tells that it was made
