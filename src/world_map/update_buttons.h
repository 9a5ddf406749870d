// What the map says of newer versions: a button for an update that waits, one for a newer app, and the thanks
// for having taken either.
#pragma once

void loadUpdateButtons();

bool isUpdateOffered();     // one that can be downloaded, and waits for the player's word
void refrshVersionReward(); // a new major version brings a gift
void refreshAppNews();      // the announcement's button
void thankForNewApp();      // once a run, with a reward
