// Restores players to the built-in server. Its file can be lost, damaged or put back from an older copy,
// while the device still has the player. Before any login there, the game hands the server each player of
// this data folder that the server has lost or holds in an older state: directly, as stored, with the
// operation count at the end of the player's queue. Only the server changes, in one transaction, so an
// interrupted hand-over is simply repeated.
#pragma once

class GameServer;

// For a data folder from before accounts had origins: finds out which of its players are this server's.
void claimOldRows(GameServer& home);

// False when the server could not take one: a login would make a newcomer of that player.
bool handOverPlayers(GameServer& home);
