#include "server/profiles.h"

#include "rules/protocol/names.h"
#include "rules/social.h"

namespace
{
constexpr std::size_t longest_nickname = 128; // bytes
constexpr std::size_t longest_address = 512;
constexpr std::size_t longest_digest = 64;
constexpr auto most_asked = static_cast<std::int64_t>(most_friends) + 1; // and oneself

bool isText(const std::string& text, std::size_t longest)
{
	return !text.empty() && text.size() <= longest && !checkUtfBytes(text);
}

// Their count, then what `tell` gives for each. Without a profile, the texts are empty.
template <class Tell>
Value::List eachProfile(Packet& question, World& world, Tell tell)
{
	Value::List values = {0};
	std::int64_t told = 0;
	for (const std::int64_t count = std::min(question.read().whole(), most_asked);
		told < count && !question.atEnd(); ++told)
	{
		const std::int64_t id = question.read().whole();
		const Value::List of_one = tell(id, world.person(id).value_or(Person()).shown);
		values.insert(values.end(), of_one.begin(), of_one.end());
	}
	values.front() = told;
	return values;
}
}

void takeSocialProfile(PlayerData& player, Packet& login)
{
	const SocialProfileRecord shown = {.FriendId = player.profile.PlayerId,
		.nickname = login.read().text(),
		.headimgurl = login.read().text(),
		.headmd5 = login.read().text(),
		.sex = login.read().whole()};
	const bool is_on_the_web =
		shown.headimgurl.starts_with("https://") || shown.headimgurl.starts_with("http://");
	if (is_on_the_web && isText(shown.headimgurl, longest_address) &&
		isText(shown.nickname, longest_nickname) && isText(shown.headmd5, longest_digest))
		player.shown = shown;
}

Value::List ownProfile(const PlayerData& player)
{
	return {player.shown.nickname, player.shown.sex, player.shown.headmd5};
}

Value::List wholeProfiles(Packet& question, World& world)
{
	return eachProfile(question, world, [](std::int64_t id, const SocialProfileRecord& shown)
		{ return Value::List{id, shown.nickname, shown.headimgurl, shown.headmd5, shown.sex}; });
}

Value::List simpleProfiles(Packet& question, World& world)
{
	return eachProfile(question, world, [](std::int64_t id, const SocialProfileRecord& shown)
		{ return Value::List{id, shown.nickname, shown.headmd5}; });
}
