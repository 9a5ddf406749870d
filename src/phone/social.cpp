// The desktop has no social network, so it plays a small one: whoever sits at this computer is signed in
// under an identity that is kept beside the device's own id.
#include "core/log.h"
#include "core/steps.h"
#include "phone/invitations.h"
#include "phone/phone.h"

#include <openssl/evp.h>
#include <sodium.h>

#include <array>
#include <cctype>
#include <cstdlib>
#include <utility>

namespace
{
constexpr double sign_in_seconds = 0.5;
constexpr std::size_t longest_id = 14; // digits

std::string followed_invitation; // its app data, until the game has asked for it

bool namesPlayer(std::string_view app_data)
{
	constexpr std::string_view member = R"("id":")";
	const std::size_t found = app_data.find(member);
	if (found == app_data.npos)
		return false;
	const std::string_view id = app_data.substr(found + member.size());
	const std::size_t digits = id.find_first_not_of("0123456789");
	return digits > 0 && digits <= longest_id && id[digits] == '"';
}

std::string userName()
{
	const char* name = std::getenv("USER");
	return name ? name : "";
}

void answerSignIn(std::string_view entry_point)
{
	after(sign_in_seconds, appLifetime(),
		[entry_point] { answerGame(entry_point, {keptId("social_id"), userName(), "", 0}); });
}
}

void cLoginToFacebook()
{
	answerSignIn("LoginToFacebookWithUserInfoCallback");
}

void cLogoutFacebook() {}

// A desktop has no contacts: the player gets the words, to paste them wherever friends are.
void cAppDataShareToSceneSession(const std::string& title, const std::string& description,
	const std::string& app_data, const std::string&, int)
{
	dlog("a phone would send an invitation:", title, app_data);
	after(0, appLifetime(),
		[line = description + " " + app_data] { answerGame("OnInvitationToPassOn", {line}); });
}

bool followInvitation(std::string_view text)
{
	const std::size_t from = text.rfind('{');
	const std::size_t to = text.find('}', from);
	if (to == text.npos)
		return false;
	std::string app_data(text.substr(from, to - from + 1));
	// A chat may wrap the line.
	std::erase_if(app_data, [](unsigned char sign) { return std::isspace(sign); });
	if (!namesPlayer(app_data))
		return false;
	followed_invitation = app_data;
	return true;
}

void cCheckAppData()
{
	after(0, appLifetime(),
		[] { answerGame("OnAppDataWeChatCallback", {std::exchange(followed_invitation, ""), ""}); });
}

void cStopLocation()
{
	dlog("the phone need not look for its place any more");
}

void cLoginToWeChat()
{
	answerSignIn("LoginToWeChatWithUserInfoCallback");
}

std::string GetMD5(std::string_view text)
{
	std::array<unsigned char, 16> digest{};
	std::array<char, 2 * digest.size() + 1> hex{};
	EVP_Digest(text.data(), text.size(), digest.data(), nullptr, EVP_md5(), nullptr);
	return sodium_bin2hex(hex.data(), hex.size(), digest.data(), digest.size());
}
