// The quick offer to a player who is short of coins or gold: one pack, no choice. It closes when that pack
// has come.
#pragma once

void loadTopUpPrompt();
