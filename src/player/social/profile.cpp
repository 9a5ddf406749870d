#include "player/social/profile.h"

#include "rules/protocol/names.h"

std::string getSysytemAvatarSpriteFrameWithIndex(std::int64_t face)
{
	constexpr std::int64_t faces = 6;
	if (face < 0 || face > faces)
		return {};
	return "Head0" + std::to_string(face == 0 ? 1 : face) + ".png";
}

playerBase::playerBase(PlayerAbstract& owner) : NetSingleUnit(owner, "mPlayerBase", SYS_PLAYER)
{
	registerNotify("init", [this](const auto&) { UpdateToFile(); });
	registerNotify("SetPlayerName");
	registerNotify("SetFaceImage");
}

std::string playerBase::GetPlayerName() const
{
	return checkUtfBytes(unit.playerName) ? "username" + std::to_string(unit.PlayerId) : unit.playerName;
}

void playerBase::sendSetPlayerName(const std::string& name)
{
	sendServerCache("SetPlayerName", name);
	SetPlayerName(name);
	UpdateToFile();
	setNameCallback1(name);
	setNameCallback2(name);
}

void playerBase::sendSetFaceImage(std::int64_t face)
{
	sendServerCache("SetFaceImage", face);
	SetFaceImage(face);
	UpdateToFile();
	for (const auto* slot :
		{&setFaceImageCallback1, &setFaceImageCallback2, &setFaceImageCallback3, &setFaceImageCallback4})
		(*slot)(face);
}
