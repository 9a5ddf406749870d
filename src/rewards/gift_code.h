// Where a player types or pastes a gift code. Only the server knows what it is worth.
#pragma once

void loadGiftCode();
