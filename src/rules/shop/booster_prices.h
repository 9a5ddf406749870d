// What the three boosters before a level cost when nothing makes them free, and what a revive costs.
#pragma once

constexpr int first_booster_price = 15;     // gold
constexpr int second_booster_price = 10000; // coins
constexpr int egg_price = 35000;            // coins, for each one in the third slot
constexpr int most_eggs = 3;

constexpr int revive_price = 40; // gold, for the heart at the end of the road
