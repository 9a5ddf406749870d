// Levels in a list, four in a row, each as it stands on the map: its number and its stars.
#pragma once

#include "rules/protocol/records.h"

#include <vector>

class ListView;

// Each level's button is tagged with its id.
void showLevelRows(ListView& list, std::vector<ReachedLevelRecord> levels);
