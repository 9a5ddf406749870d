// Whatever another server sends, or leaves unsent, the player at home keeps everything: on the device and on
// the own server.
#include "server/both_sides.h"

#include "core/chance.h"
#include "phone/link.h"
#include "rules/protocol/result_codes.h"
#include "server/answers.h"

#include <algorithm>

namespace
{
// The far end of a connection that is always up. What it sends arrives one step later.
class FarEnd : public Wire
{
public:
	explicit FarEnd(WireEvents events) : events_(std::move(events))
	{
		after(0, life_, [this] { std::function<void(bool)>(events_.answered)(true); });
	}

protected:
	void bring(std::string bytes)
	{
		after(0, life_, [this, bytes = std::move(bytes)]
			{ std::function<void(std::string_view)>(events_.received)(bytes); });
	}

private:
	WireEvents events_;
	Lifetime life_;
};

// The friend's server is honest, and something on the way damages every fifth message.
class NoisyLink : public FarEnd
{
public:
	explicit NoisyLink(WireEvents events) : FarEnd(std::move(events)) {}
	~NoisyLink() override { ownServer()->disconnected(number_); }
	void send(std::string_view bytes) override { ownServer()->received(number_, bytes); }

private:
	static std::string damaged(std::string bytes)
	{
		constexpr int length = 4; // of the frame: without it, all that follows is lost
		if (randomUpTo(5) == 1)
			for (int changes = randomUpTo(3); changes > 0; --changes)
				bytes[static_cast<std::size_t>(randomBetween(length, static_cast<int>(bytes.size()) - 1))] =
					static_cast<char>(randomBetween(0, 255));
		return bytes;
	}

	int number_ = ownServer()->connected(
		{.send = [this](const std::string& bytes) { bring(damaged(bytes)); }, .close = [] {}});
};

struct Lie
{
	std::string_view message;
	Value::List values = {};
};

std::vector<Lie> allLies(std::int64_t account)
{
	PlayerData newcomer = newPlayerData(account, 0, wallSeconds());
	newcomer.account.LoginTime = newcomer.account.RegistTime = wallSeconds() + 1'000'000;
	newcomer.basic.PacketId = randomBetween(0, 50);
	const auto about = [&newcomer](Value::List parts)
	{
		parts.insert(parts.begin(), {0, newcomer.basic.PacketId});
		return parts;
	};
	return {
		{"A_C_ClientLoginResp",
			{0, 5, account, 1, randomBetween(0, 1), 0, 1, 1, 1, "mali", 1, wallSeconds(),
				randomBetween(0, 5)}},
		{"G_C_LoginGateResp", {0}},
		{"W_C_PlayerLoginResp", {0, 1}},
		{"G_C_HandleClientReconnectGateResp"},
		{"P_C_ResetPlayerDataResp", {MIN_MAPID}},
		{"P_C_HandlePlayerInfoEventResp", about(wholeData(newcomer))},
		{"P_C_HandlePlayerInfoEventResp", about(presentData(newcomer))},
		{"P_C_ResetPlayerDataResp", {ERROR_SUCCESS}},
		{"P_C_HandleServerResetPlayerData"},
		{"P_C_RequestPlayerDataResp"},
		{"P_C_HandlePlayerCooldownCache", {0}},
		{"P_C_GetSelfWeChatInfoResp", {"nobody", 1, "digest"}},
		{"P_C_GetFriendWeChatInfoResp", {0}},
		{"P_C_GetOtherWeChatSimpleInfoResp", {0}},
		{"C_P_CheckServerTimeBack", {wallSeconds()}},
		{"C_W_HandleClientMergerWeChatResp", {0, 1}},
		{"G_C_HandleClientKickWeChatResp"},
	};
}

// Answers the game with everything that a server can say, except the messages in `unsaid`.
class Liar : public FarEnd
{
public:
	explicit Liar(WireEvents events) : FarEnd(std::move(events)) {}
	void send(std::string_view) override
	{
		if (gameTime() < silent_until_) // or each lie that is answered would bring all of them again
			return;
		silent_until_ = gameTime() + 0.5;
		for (const Lie& lie : allLies(named))
			if (!std::ranges::count(unsaid, lie.message))
			{
				Value::List values = lie.values;
				values.insert(values.begin(), cGetMessageCode(lie.message));
				bring(packFrame({0, values}));
			}
	}

	inline static std::int64_t named = 0;
	inline static std::vector<std::string_view> unsaid;

private:
	double silent_until_ = 0;
};

template <class End>
std::unique_ptr<Wire> dial(const std::string&, std::int64_t, WireEvents events)
{
	return std::make_unique<End>(std::move(events));
}
}

struct LyingServerTest : BothSidesTest
{
	void startAtHome()
	{
		startWith(
			[](PlayerData& data)
			{
				data.basic.Gold = 5000;
				while (data.basic.MaxMap < 1200)
					data.levels[++data.basic.MaxMap] = {.mapId = data.basic.MaxMap};
			});
		player().mPlayerBase.sendSetPlayerName("home");
		pass(2);
		home = held(kept());
	}
	// If the friend's server leaves the first login unanswered, the player from home plays on there.
	void visit(int friends_number, const Dial& way, bool answers_at_once)
	{
		closePlayerData();
		visited = "friend" + std::to_string(friends_number);
		reachable(false);
		startGame();
		pass(answers_at_once ? 0 : 17);
		dialWith(way);
		if (answers_at_once)
			beginLogin(LOGIN_TYPE_GUEST);
		pass(40);
	}
	// First without a link: the device alone must know the player.
	void expectHomeUntouched()
	{
		closePlayerData();
		visited.clear();
		reachable(false);
		startGame();
		pass(17);
		ASSERT_TRUE(inGame());
		EXPECT_EQ(basic().Gold, 5000);
		EXPECT_EQ(basic().MaxMap, 1200);
		EXPECT_EQ(player().mPlayerBase.GetPlayerName(), "home");
		reachable(true);
		pass(5);
		expectBothSidesAgree();
		ASSERT_EQ(held(kept()), home);
	}

	std::string home;
};

TEST_F(LyingServerTest, NoLieReachesThePlayerAtHome)
{
	startAtHome();
	const std::int64_t own_account = g_client.getAccountId();
	for (int seed = 1; seed <= 100; ++seed)
	{
		SCOPED_TRACE("seed " + std::to_string(seed));
		seedChance(static_cast<std::uint64_t>(seed));
		Liar::named = randomUpTo(2) == 1 ? own_account : randomUpTo(3);
		Liar::unsaid.clear();
		for (const Lie& lie : allLies(1))
			if (randomUpTo(3) == 1)
				Liar::unsaid.push_back(lie.message);
		visit(seed, dial<Liar>, seed % 3 == 0);
		ASSERT_NO_FATAL_FAILURE(expectHomeUntouched());
	}
}

TEST_F(LyingServerTest, DamagedMessagesDoNotReachThePlayerAtHome)
{
	startAtHome();
	for (int seed = 1; seed <= 100; ++seed)
	{
		SCOPED_TRACE("seed " + std::to_string(seed));
		seedChance(static_cast<std::uint64_t>(seed));
		visit(seed, dial<NoisyLink>, seed % 3 == 0);
		ASSERT_NO_FATAL_FAILURE(expectHomeUntouched());
	}
}
