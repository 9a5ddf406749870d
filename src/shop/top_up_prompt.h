// The shortest way for who is short of coins or gold: one pack, no choice. It goes when that pack has come.
#pragma once

void loadTopUpPrompt();
