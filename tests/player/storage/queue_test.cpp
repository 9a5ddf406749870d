// The numbered operations: what goes out, what the server's answers do to them, and the tie to the player's
// own count.
#include "player/player_fixture.h"

#include "player/link/messages.h"
#include "player/link/server_data.h"
#include "rules/protocol/message_code.h"

#include <vector>

namespace
{
Value::List answer(std::int64_t error, std::int64_t seq, std::vector<Value::List> parts = {})
{
	Value::List message = {cGetMessageCode("P_C_HandlePlayerInfoEventResp"), error, seq};
	message.insert(message.end(), parts.begin(), parts.end());
	return message;
}
}

struct QueueTest : PlayerTest
{
	QueueTest()
	{
		start();
		g_client.OnConnect();
		g_client.status.netStatus = NET_OK; // or no answer counts
	}

	void queueUpTo(std::int64_t number)
	{
		while (basic().PacketId < number)
			player().mPlayerBase.sendSetPlayerName("a");
	}
	QueueRecord& queue() { return player().mPacketCache.unit; }
};

TEST_F(QueueTest, AnswersMoveItOnlyWhereBothSidesAgree)
{
	struct Case
	{
		std::int64_t min, max, readpos;      // before
		std::int64_t error, seq;             // the server's answer
		std::int64_t then_min, then_readpos; // after
	};
	const Case cases[] = {
		{1, 3, 4, 0, 3, 4, 4},  // all taken
		{1, 7, 8, 0, 4, 5, 8},  // some taken
		{1, 7, 8, 2, 2, 3, 3},  // the server lacks what follows 2: it goes out again
		{3, 7, 8, 2, 0, 3, 8},  // the server lacks what is gone here: only its data can help
		{1, 7, 8, 2, 9, 1, 8},  // the server knows more than there ever was here
		{5, 7, 8, 0, 2, 5, 8},  // an old answer
		{1, 7, 8, 0, 99, 1, 8}, // it counts another history: nothing of this one is thrown away
		{1, 7, 4, 0, 3, 4, 4},  // all that went out
		{1, 7, 4, 0, 5, 1, 4},  // two of the five are another history's: these have never gone out
	};
	for (const Case& c : cases)
	{
		SCOPED_TRACE(testing::Message() << "error " << c.error << " seq " << c.seq);
		forgetServerDataRequests();
		player().mPacketCache.ResetPacketCache(0);
		basic().PacketId = 0;
		queueUpTo(c.max);
		queue().cache.erase(queue().cache.begin(), queue().cache.lower_bound(c.min));
		queue().min = c.min;
		queue().readpos = c.readpos;
		queue().sent = c.readpos - 1;
		DISPATCH_NET(0, answer(c.error, c.seq));
		EXPECT_EQ(queue().min, c.then_min);
		EXPECT_EQ(queue().readpos, c.then_readpos);
		EXPECT_EQ(queue().max, c.max);
		EXPECT_EQ(static_cast<std::int64_t>(queue().cache.size()), c.max - c.then_min + 1);
	}
}

TEST_F(QueueTest, GoesOutInBatchesOfFiveAndNeverWithAGap)
{
	queueUpTo(7);
	EXPECT_EQ(player().mPacketCache.takeBatch()->size(), 5u);
	EXPECT_EQ(player().mPacketCache.takeBatch()->size(), 2u);
	EXPECT_EQ(queue().readpos, 8);
	DISPATCH_NET(0, answer(2, 2)); // the server has the first two only
	queue().cache.erase(4);
	EXPECT_FALSE(player().mPacketCache.takeBatch());
	EXPECT_EQ(queue().readpos, 3);
}

TEST_F(QueueTest, AnOperationThatMissesItsNumberIsNotQueued)
{
	queueUpTo(2);
	basic().PacketId = 10;
	player().mPlayerBase.sendSetPlayerName("a");
	EXPECT_EQ(basic().PacketId, 11);
	EXPECT_EQ(queue().max, 2);
}

TEST_F(QueueTest, WhatWasSentAndNotTakenGoesOutAgainAfterARestart)
{
	queueUpTo(5);
	player().mPacketCache.takeBatch();
	DISPATCH_NET(0, answer(0, 2));
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(start());
	EXPECT_EQ(queue().min, 3);
	EXPECT_EQ(queue().readpos, 3);
	EXPECT_EQ(queue().cache.at(4), (Value::List{4, 2, cGetMessageCode("SetPlayerName"), 1, "a"}));
}

// Once a server had set the count anew, earlier versions stored that nothing had gone out.
TEST_F(QueueTest, WhatAServerHasTakenCountsAsSent)
{
	player().mPacketCache.ResetPacketCache(42);
	basic().PacketId = 42;
	queueUpTo(44);
	queue().sent = 0;
	ASSERT_TRUE(saveChangedUnits());
	ASSERT_TRUE(start());
	g_client.OnConnect();
	g_client.status.netStatus = NET_OK;
	DISPATCH_NET(0, answer(0, 42));
	EXPECT_FALSE(resetIsWished());
	EXPECT_EQ(queue().readpos, 43);
}

TEST_F(QueueTest, TheServersFullRecordSetsTheCountAnew)
{
	queueUpTo(5);
	BasicRecord server;
	server.Money = 70;
	server.PacketId = 42;
	Packet part({3, cGetMessageCode("init"), 0, Value::List(), false});
	Value::List values = part.dataTab;
	Packet record;
	packUnit(record, server);
	values.insert(values.end(), record.dataTab.begin(), record.dataTab.end());
	DISPATCH_NET(0, answer(0, 42, {values}));
	EXPECT_EQ(basic().Money, 70);
	EXPECT_EQ(queue().min, 43);
	player().mPlayerBase.sendSetPlayerName("a");
	EXPECT_TRUE(queue().cache.contains(43));
}

TEST_F(QueueTest, TheServerChangesRecordsByFourKindsOfAnswers)
{
	const std::int64_t update = cGetMessageCode("JustUpdateData");
	const Value::List extra;
	DISPATCH_NET(0,
		answer(0, 0,
			{{8, update, 0, extra, 0, 2, 1, 10, 0, 0, 2, 20, 0, 0},   // a list
				{8, update, 0, extra, 0, 1000000000000, 3, 30, 0, 0}, // a count beyond the list
				{99, update, 0, extra},                               // no such unit
				{8, update, 0, extra, 1, 4, 4, 40, 0, 0},             // one record
				{8, update, 5, extra, 2, 1, 2, 2, 11, 77, 5},         // one field, one unknown
				{8, update, 0, extra, 2, 9, 1, 2, 99},                // of a record that is not here
				{8, update, 0, extra, 3, 2},                          // one record less
				{3, update, 0, extra, true, 2, 1, 500, 2, "many"},    // a value of the wrong kind
				{3, update, 0, extra, false}}));                      // a record without any value
	const auto& items = player().mPackageMgr.units;
	EXPECT_EQ(items.size(), 3u);
	EXPECT_EQ(items.at(1).Count, 11);
	EXPECT_EQ(items.at(3).Count, 30);
	EXPECT_EQ(items.at(4).Count, 40);
	EXPECT_EQ(basic().Money, 500);
	EXPECT_EQ(basic().Gold, 0);
}

TEST_F(QueueTest, AResetBeginsWithAnEmptyPlayerThatIsNeverWrittenOverTheStoredOne)
{
	earn(9);
	ASSERT_TRUE(saveChangedUnits());
	earn(1);
	DISPATCH_NET(0, Value::List{cGetMessageCode("P_C_ResetPlayerDataResp"), 1025});
	EXPECT_EQ(basic().Money, 0);
	NetDataLoop();
	EXPECT_TRUE(start());
	EXPECT_EQ(basic().Money, 10); // saved as the reset began
}
