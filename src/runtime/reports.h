// What `playtest` and the tests see of the game, and what they do in it. The reports are JSON. Each module
// defines its own part.
#pragma once

#include "engine/geometry.h"

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <optional>
#include <vector>

class Button;
class Node;

nlohmann::json screenReport();         // scene, popups, texts, buttons
std::vector<Button*> visibleButtons(); // those with a handler, in the order in which they are drawn
bool canBePressed(const Button& button);
Point middleOnScreen(const Node& node);

nlohmann::json boardReport(); // null while there is no board
nlohmann::json playerReport();
nlohmann::json queueReport();

std::optional<Point> cellOnScreen(int row, int column); // none without a board
bool armBooster(int kind);                              // false when it cannot be used now
bool playLevelRecord(const std::filesystem::path& record);

struct BoardMove
{
	int row, column, to_row, to_column;
};
std::optional<BoardMove> bestMove(); // that the game itself would hint at
