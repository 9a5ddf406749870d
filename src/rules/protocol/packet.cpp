#include "rules/protocol/packet.h"

#include "core/log.h"

#include <algorithm>
#include <utility>

namespace
{
const Value nothing;
}

void Packet::write(Value value)
{
	if (value.isNone())
		return logerror("Write Packet is a nil pos:", dataPos);
	setPosValue(dataPos, std::move(value));
	++dataPos;
}

const Value& Packet::read()
{
	return atEnd() ? nothing : dataTab[dataPos++ - 1];
}

void Packet::setPosValue(std::size_t pos, Value value)
{
	if (pos == dataTab.size() + 1)
		dataTab.push_back(std::move(value));
	else if (pos >= 1 && pos <= dataTab.size())
		dataTab[pos - 1] = std::move(value);
}

void Packet::addPosValue(std::size_t pos, Value value)
{
	const std::size_t place = std::clamp<std::size_t>(pos, 1, dataTab.size() + 1) - 1;
	dataTab.insert(dataTab.begin() + static_cast<std::ptrdiff_t>(place), std::move(value));
	++dataPos;
}
