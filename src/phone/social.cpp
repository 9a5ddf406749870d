// The desktop has no social network, so it plays a small one: whoever sits at this computer is signed in
// under an identity that is kept beside the device's own id.
#include "core/log.h"
#include "core/steps.h"
#include "phone/invitations.h"
#include "phone/phone.h"

#include <array>
#include <bit>
#include <cctype>
#include <cmath>
#include <cstdint>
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
		[entry_point] {
			answerGame(entry_point, {keptId("social_id"), userName(), "", 0});
		});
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
	std::erase_if(
		app_data, [](unsigned char sign) { return std::isspace(sign); }); // a chat may wrap the line
	if (!namesPlayer(app_data))
		return false;
	followed_invitation = app_data;
	return true;
}

void cCheckAppData()
{
	after(0, appLifetime(),
		[] {
			answerGame("OnAppDataWeChatCallback", {std::exchange(followed_invitation, ""), ""});
		});
}

void cStopLocation()
{
	dlog("the phone need not look for its place any more");
}

void cLoginToWeChat()
{
	answerSignIn("LoginToWeChatWithUserInfoCallback");
}

// RFC 1321, since no library of ours has it. Good for telling pictures apart, and for nothing secret.
std::string GetMD5(std::string_view text)
{
	constexpr std::array<int, 16> turns = {7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21};
	std::array<std::uint32_t, 4> sum = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
	std::string bytes(text);
	bytes += '\x80';
	bytes.append((120 - bytes.size() % 64) % 64, '\0');
	for (int i = 0; i < 8; ++i)
		bytes += static_cast<char>(std::uint64_t{text.size()} * 8 >> (8 * i));
	for (std::size_t block = 0; block < bytes.size(); block += 64)
	{
		auto [a, b, c, d] = sum;
		for (std::uint32_t i = 0; i < 64; ++i)
		{
			const std::uint32_t round = i / 16;
			const std::uint32_t mix = round == 0 ? (b & c) | (~b & d)
				: round == 1                     ? (d & b) | (~d & c)
				: round == 2                     ? b ^ c ^ d
												 : c ^ (b | ~d);
			const std::array<std::uint32_t, 4> places = {i, 5 * i + 1, 3 * i + 5, 7 * i};
			std::uint32_t word = 0;
			for (std::uint32_t k = 0; k < 4; ++k)
				word |= std::uint32_t{static_cast<unsigned char>(bytes[block + places[round] % 16 * 4 + k])}
					<< (8 * k);
			const auto constant =
				static_cast<std::uint32_t>(std::floor(std::abs(std::sin(i + 1.0)) * 4294967296.0));
			const std::uint32_t turned = b + std::rotl(a + mix + constant + word, turns[round * 4 + i % 4]);
			a = d;
			d = c;
			c = b;
			b = turned;
		}
		sum = {sum[0] + a, sum[1] + b, sum[2] + c, sum[3] + d};
	}
	std::string hex;
	for (const std::uint32_t part : sum)
		for (int i = 0; i < 8; ++i)
			hex += "0123456789abcdef"[part >> (8 * (i / 2) + (i % 2 ? 0 : 4)) & 15];
	return hex;
}
