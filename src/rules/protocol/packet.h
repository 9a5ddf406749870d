// A message between the game and its servers: an ordered list of values with one cursor,
// which counts from 1 and serves writing and reading alike. A list that was handed on stays as it was
// when the packet is filled anew.
#pragma once

#include "core/value.h"

class Packet
{
public:
	Packet() = default;
	explicit Packet(Value::List values) : dataTab(std::move(values)) {}

	Value::List dataTab;

	void clear() { *this = Packet(); }
	void write(Value value); // a none value is refused, and the cursor stays
	const Value& read();     // a none value past the end
	bool atEnd() const { return dataPos > dataTab.size(); }

	void setPosValue(std::size_t pos, Value value); // for a count that is known after what it counts
	void addPosValue(std::size_t pos, Value value); // inserts; the later values move one place on

	// --- Currently unused: kept as part of the interface.
	std::size_t getCurPos() const { return dataPos; }

private:
	std::size_t dataPos = 1;
};
