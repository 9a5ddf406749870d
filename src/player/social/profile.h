// The player's public face: id, name and built-in picture. A change shows at once on every open screen and
// reaches the server when there is a link.
#pragma once

#include "core/callback_slot.h"
#include "player/storage/unit.h"

class playerBase : public NetSingleUnit<ProfileRecord>
{
public:
	explicit playerBase(PlayerAbstract& owner);

	void onRookieLogin() { UpdateToFile(); }

	std::int64_t GetPlayerId() const { return unit.PlayerId; }
	std::string GetPlayerName() const; // a name that cannot be shown reads "username" and the id
	void SetPlayerName(const std::string& name) { unit.playerName = name; }
	std::int64_t GetFaceImage() const { return unit.faceImage; } // 0 until one is chosen
	void SetFaceImage(std::int64_t face) { unit.faceImage = face; }

	// The dialogs check what they hand in.
	void sendSetPlayerName(const std::string& name);
	void sendSetFaceImage(std::int64_t face);
};

// The frame of a built-in face: the first for a player who has not chosen, empty for an unknown face.
std::string getSysytemAvatarSpriteFrameWithIndex(std::int64_t face);

// Filled by a screen while it is open.
inline CallbackSlot<std::string> setNameCallback1;       // settings
inline CallbackSlot<std::string> setNameCallback2;       // rename dialog
inline CallbackSlot<> setNameCallback3;                  // first run
inline CallbackSlot<std::int64_t> setFaceImageCallback1; // picture dialog
inline CallbackSlot<std::int64_t> setFaceImageCallback2; // rename dialog
inline CallbackSlot<std::int64_t> setFaceImageCallback3; // settings
inline CallbackSlot<std::int64_t> setFaceImageCallback4; // world map
