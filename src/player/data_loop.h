// Keeps the player's data. What changed is written twice a second, all of it in one transaction: after
// whatever happens to the process, the next start finds the player as of one such moment. No pass
// waits for the disk. A power cut may take the last ones, and the server is ahead then; so a pass that holds
// something paid for is followed to the disk at once, behind the game's back.
#pragma once

#include "core/lifetime.h"
#include "player/client.h"
#include "player/local_db.h"

// Loads the player, or makes a new one when nothing is stored under its account. False when there is data
// that cannot be read: it stays as it is.
bool LoadPlayerData(ClientRecord& record = g_client);

// The player that this device has, when no server answers: queue, profiles and units. When its data cannot be
// read, false, and a new player who lives in memory only.
bool loadLocalPlayer();
bool loadPresentPlayer(); // the same, under the account id that `g_client` has now

// No server keeps everything that a player has. What has not come with its data is what the device holds, and
// begins empty where that is nothing. Where the device's data was given up, what is here now replaces it.
void loadWhatServerLeftOut(bool device_is_unreadable = false);

void startDataLoop(); // a pass every second, and the checks that come with it
void NetDataLoop();
bool saveChangedUnits(); // also the last thing before the app goes
void SaveAllData();      // marks all kept units as changed

// For what was paid for with money: saves now, and tells in a later frame that not even a power cut can take
// what the player holds at this moment. Tries on for as long as saving fails.
void whenSafelyStored(const Lifetime& owner, std::function<void()> stored);

bool takeNewsOfUnreadableData(); // true once, while a stand-in plays for a player who could not be loaded

// Defined by the screens: called in each pass of the data loop while the player's data cannot be written.
void showSavingFails();

void OnCheckServerTime();
void C_P_CheckServerTimeBack(const Value& header, Packet& packet);

StoredValue::Outcome savedDataOf(std::int64_t account_id); // whether there is a player under this id
