#include "player/social/strangers.h"

#include "rules/protocol/names.h"

namespace
{
CommonSocialData fitToShow(CommonSocialData player)
{
	if (checkUtfBytes(player.FriendName))
		player.FriendName = "username" + std::to_string(player.FriendId);
	if (checkUtfBytes(player.PersonalWords))
		player.PersonalWords.clear();
	return player;
}
}

CommonSocialData readFoundPlayer(const Value& reply)
{
	return fitToShow({.FriendId = reply["PlayerID"].whole(),
		.FriendName = reply["PlayerName"].text(),
		.FriendFace = reply["FaceImage"].whole(),
		.MaxMapId = reply["MaxMap"].whole(),
		.MaxStart = reply["StarCount"].whole(),
		.VipLevel = reply["VipLevel"].whole(),
		.PersonalWords = reply["PersonalWords"].text()});
}

std::vector<CommonSocialData> readRecommendedPlayers(const Value& reply)
{
	std::vector<CommonSocialData> players;
	for (const Value& row : reply.list())
		if (row["FriendId"].whole() > 0)
			players.push_back(fitToShow({.FriendId = row["FriendId"].whole(),
				.FriendName = row["FriendName"].text(),
				.FriendFace = row["FriendFace"].whole(),
				.PeachTime = row["PeachTime"].whole(),
				.MaxMapId = row["MaxMapId"].whole(),
				.MaxStart = row["MaxStart"].whole(),
				.VipLevel = row["VipLevel"].whole(),
				.PersonalWords = row["PersonalWords"].text()}));
	return players;
}
