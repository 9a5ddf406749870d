// How the own server's answers tie in with the numbered operations.
#pragma once

#include <cstdint>
#include <string_view>

constexpr std::size_t batch_size = 5; // of them in one message, at most

// Addressed to the queue: all that follows in this answer, up to the next such mark, is how things stood
// after the operation of this number.
constexpr std::string_view answer_to = "answerTo";
constexpr std::int64_t no_number = 0; // in such a mark: how things stand now, told once more

// What a refused operation has made on the device, the server cannot know. It asks which records are held
// there, the game queues their keys, and those that the server lacks come back as removals.
constexpr std::string_view ask_holdings = "askHoldings";
constexpr std::string_view tell_holdings = "tellHoldings"; // one list of [system, [keys]]
