// What the three boosters before a level cost when nothing makes them free.
#pragma once

constexpr int first_booster_price = 15;     // gold
constexpr int second_booster_price = 10000; // coins
constexpr int egg_price = 35000;            // coins, for each one in the third slot
constexpr int most_eggs = 3;
