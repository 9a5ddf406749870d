// A gift code is redeemed by the server, which alone knows them all.
#include "player/link/requests.h"
#include "player/player.h"

void basicInfo::VertifyRewardCode(const std::string& code)
{
	askServer(*this, "VertifyRewardCode", {code});
}
