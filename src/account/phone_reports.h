// The entry points by which `phone/` reports what happened outside the game.
#pragma once

void loadPhoneReports(); // the module's load: declares the entry points
