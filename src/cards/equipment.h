// The heroes' treasury. There is no equipment in the game yet: its shelves are empty under every filter, and
// a draw tells its price and then says that it is not open.
#pragma once

void loadEquipment();
