// On a phone, a tap on an invitation opens the app. On a desktop the invitation is a line of text, which the
// friend gives to `./play --invitation`.
#pragma once

#include <string_view>

// Keeps the invitation's app data until the game asks for it with `cCheckAppData`. The text may be the whole
// copied line or the app data alone. False when it holds no invitation.
bool followInvitation(std::string_view text);

constexpr const char* no_invitation =
	"This text is no invitation: paste the whole line that your friend has copied, between single quotes.";
