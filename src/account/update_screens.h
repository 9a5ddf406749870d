// The modules of the screens that tell of updates and of other games. Others reach them through
// runtime/screens/updates.h.
#pragma once

class Node;

void loadUpdateDialog();
void loadForcedUpdate();
void loadUpdateNotice();
void loadUpdateAward();
void loadPromotionPage();

void login17Init(Node& parent); // one of the promoted games, drawn by their weights
