// Every word that the player reads is an entry of assets/texts/th.json, cited by its number.
#pragma once

#include <initializer_list>
#include <string>

void loadTexts();

// A number that the table lacks is logged and shown as digits, so that the mistake is seen.
const std::string& text(int number);
bool textExists(int number);

// A text with numbers in its places: "%d" stands for each of them in turn.
std::string textWith(int number, std::initializer_list<long long> values);

// One of nine kind words for a level that went wrong.
const std::string& getRandomFailTip();
