// The queue of operations that the server has not acknowledged yet. Every operation gets the player's next
// sequence number, waits here, also over a restart, and goes out in batches of five while there is a link.
// The server says up to which number it has taken them. When the two sides disagree in a way that the queue
// cannot repair, it asks for the server's data.
//
// The answer to an operation holds the state just after that operation. While later operations are on their
// way, applying it would turn the player's gold and levels back: such answers wait here until the last one
// has come.
#pragma once

#include "player/storage/unit.h"

#include <span>

struct QueueRecord
{
	std::int64_t min = 1;     // the oldest operation that the server has not taken
	std::int64_t max = 0;     // the newest; always the player's `PacketId`
	std::int64_t readpos = 1; // the next one to send
	std::map<std::int64_t, Value::List> cache;
	Value::List answers = {}; // the parts that wait, oldest first
	std::int64_t sent = 0;    // the newest that can have reached a server: stored before it goes out

	static std::optional<QueueRecord> read(const Value& stored);
};

class packetCacheMgr : public NetAbstract
{
public:
	explicit packetCacheMgr(PlayerAbstract& owner);

	QueueRecord unit;

	void onRookieLogin();
	bool onLoaded() override;
	void readStream(Packet& packet) override;

	void recievepacket(Value::List operation);
	void sendPartPacket(); // the next batch, when there is one and somewhere to send it
	void sendAll();
	void sendSoon();                        // with the next frame, since the player waits for the answer
	std::optional<Value::List> takeBatch(); // the next operations to go out; none when one of them is missing
	void sendAgain(); // over a new link: what went out and was never acknowledged may be lost
	void takeAnswer(std::int64_t error, std::int64_t seq, Packet& packet); // acknowledges, then applies
	void tellHoldings();                                                   // see rules/protocol/answers.h
	void vertifyOnePacket(std::int64_t error, std::int64_t seq);
	void ResetPacketCache(std::int64_t last_number); // empty; the next number follows this one
	bool isThrough() const { return allPacketCount() == 0 && unit.answers.empty(); }
	bool CheckPacketCache(std::int64_t last_number) const { return unit.max == last_number; }

	std::int64_t allPacketCount() const { return unit.max - unit.min + 1; }
	std::int64_t unsendPacketCount() const { return unit.max - unit.readpos + 1; }

protected:
	Value stored() const override;
	bool takeStored(const Value& value) override;
	void takeNothingStored() override { unit = QueueRecord(); }

private:
	double told_holdings_ = -1; // when, in game time

	bool canBeSent() const;
	void sendBatches(std::int64_t most);
	void takeUnmarked(std::span<const Value> parts, bool is_outdated); // of a direct operation, or unasked
	void takeMarked(std::span<const Value> parts, std::int64_t oldest_unanswered); // about queued operations
	void apply(const Value& part);
	void applyWaitingAnswers();
	void dropUpTo(std::int64_t seq);
	void resetReadSeq();
};
