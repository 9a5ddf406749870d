// Loads and saves the player's data. What changed is written twice a second, in one transaction: after any
// crash, the next start finds the player as of one such pass. No pass waits for the disk. A power cut may
// lose the last passes, and the server is ahead then; so a pass that holds a purchase is synced to the disk
// at once, on the disk thread.
#pragma once

#include "core/lifetime.h"
#include "player/client.h"
#include "player/storage/local_db.h"

// Loads the player, or makes a new one when nothing is stored under its account. False when there is data
// that cannot be read: it stays as it is.
bool LoadPlayerData(ClientRecord& record = g_client);

// The player that this device has, when no server answers: queue, profiles and units. When its data cannot be
// read, false, and a new player who lives in memory only.
bool loadLocalPlayer();
bool loadPresentPlayer(); // the same, under the account id that `g_client` has now

// A server does not keep all of a player's units. Those that it has not sent are loaded from the device, or
// begin empty. If the device's data was given up, the data in memory replaces it.
void loadWhatServerLeftOut(bool device_is_unreadable = false);

void startDataLoop(); // a pass every half second, and the checks that come with it
void NetDataLoop();
bool saveChangedUnits(); // also the last thing before the app goes
void SaveAllData();      // marks all kept units as changed

// For goods bought with money: saves now, and calls `stored` in a later frame, when the present data would
// survive a power cut. Retries for as long as saving fails.
void whenSafelyStored(const Lifetime& owner, std::function<void()> stored);

bool takeNewsOfUnreadableData(); // true once, after a temporary player has replaced an unreadable one

// Defined by the screens: called in each pass of the data loop while the player's data cannot be written.
void showSavingFails();

StoredValue::Outcome savedDataOf(std::int64_t account_id); // whether there is a player under this id
