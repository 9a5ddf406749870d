// One item of equipment: its stats, its next level, and putting it on or taking it off.
#pragma once

#include <cstdint>

class Popup;

void loadItemPanel();
void listenForItemChanges(const Popup& treasury); // while it is open

void openItemPanel(std::int64_t item); // its `UId`
void refreshItemPanel();               // nothing while it is closed
void closeLevelUpConfirmation();
