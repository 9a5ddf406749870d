// The level's access to the player's data: boosters, gold, earlier stars, the result.
#pragma once

#include <functional>
#include <optional>

// Copies that last for one level only. Their ids are the item's own plus 100.
int getTempItemCount(int item);
void addTempItem(int temp_item, int count);
void clearTempItem();

int inLevelPrice(int item);   // gold for one copy
bool buyItemInGame(int item); // false when there is too little gold

void giveItemForVideo(int item);
bool hasRated();     // this version of the game
bool hasSuperGift(); // bought once, never offered again

// The level's stars so far: -1 never played, nothing when it has no record.
std::optional<int> starsOfLevel(int level);

// Books the present attempt, won or lost; then goes on, in the same call.
void UploadPVE(std::function<void()> then);
void uploadQuit(int level);
bool quitLosesStages(int level); // whether leaving it loses the festival's stages that were passed today
void addTodayPlayTimes();

// Coins are worth half as much again to a member.
bool isVip2();
