// How the built-in server's answers refer to the numbered operations of the queue.
#pragma once

#include <cstdint>
#include <string_view>

constexpr std::size_t batch_size = 5; // operations in one message, at most

// A mark for the queue: all that follows in this answer, up to the next such mark, is the state after the
// operation of this number.
constexpr std::string_view answer_to = "answerTo";
constexpr std::int64_t no_number = 0; // in such a mark: the present state, sent again

// The server cannot know which records a refused operation has created on the device. So it asks, the game
// queues the keys of its records, and the server answers with removals for the keys that it lacks.
constexpr std::string_view ask_holdings = "askHoldings";
constexpr std::string_view tell_holdings = "tellHoldings"; // one list of [system, [keys]]
