// Where a player types or pastes a gift code. What it is worth, only the server knows.
#pragma once

void loadGiftCode();
