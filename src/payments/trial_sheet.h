// The sheet on which the desktop asks in a provider's place. It is plain, like something of the phone's own,
// and says that nothing is charged.
#pragma once

void loadTrialSheet(); // and connects the cash desk to the game's link
