// Which account server the login asks. The player, in practice a tester, can choose one of twelve;
// the last four choices are remembered. The servers stand in assets/account_servers.json; one
// without a host is the built-in server.
#pragma once

#include <cstdint>
#include <string>

// The built-in server's address. No host: there is none.
void setOwnServer(const std::string& host, std::int64_t port);
void setFriendsServer(const std::string& host, std::int64_t port); // in its place, as the player has asked

void DefaultServerInf(); // drops any connection and sets the address of the chosen server
void loadServerList();
