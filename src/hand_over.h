// The own server's file can be lost, damaged or put back from an older copy; the device still has the player.
// Before any login there, the game hands the server each of this data folder's players that it has lost or
// holds in an older state: directly, as they are stored, and counted up to the end of their queue. Only the
// server changes, in one transaction, so a hand-over that is broken off is simply made again.
#pragma once

class GameServer;

// For a data folder from before accounts had origins: finds out which of its players are this server's.
void claimOldRows(GameServer& home);

// False when the server could not take one: a login would make a newcomer of that player.
bool handOverPlayers(GameServer& home);
