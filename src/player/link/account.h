// What the server keeps about the account: ids, VIP level, times of login. With each login it also tells the
// newest published version and which services are switched on.
#pragma once

#include "player/storage/unit.h"
#include "rules/shop/products.h"

class accInfoMgr : public NetSingleUnit<AccountRecord>
{
public:
	explicit accInfoMgr(PlayerAbstract& owner);

	std::int64_t ShowVersion = 0; // 0 until a login has told it
	std::int64_t ResVersion = 0;
	std::int64_t OpenService = 0; // a bit for each service; known from the last login on

	void onRookieLogin() { ClientRegistInfo(); }
	void ClientRegistInfo(); // notes when this player first ran on a device, once
	bool isServiceOpen(std::int64_t bit) const { return (OpenService & bit) != 0; }

private:
	void regLoginInfoResp(const Value& extra);
};
