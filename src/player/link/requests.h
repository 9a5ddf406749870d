// Whatever the player asks of the server and waits for goes through here. Without a link nothing is sent or
// queued, and the reconnect tip shows. With one, the waiting overlay lies over the screen until this very
// request is answered, the link breaks, or 20 s have passed.
//
// A purchase whose answer was lost may have been paid. Its popup closes, it is never sent again, and no other
// purchase starts until the server's data has come and told the player what became of it.
#pragma once

#include "core/callback_slot.h"
#include "core/value.h"

#include <cstdint>
#include <functional>
#include <string_view>

class NetAbstract;

struct Purchase
{
	std::function<void()> close{}; // the popup that sells it; called only when the answer is lost
	// It was bought if the server's data raises this number; without one, if that data lowers gold or coins.
	// Reach the player through `g_client` here: the server may replace the object.
	std::function<std::int64_t()> owned{};
};

// A direct operation of a unit. False when nothing was sent; the player has been told why.
bool askServer(NetAbstract& unit, std::string_view operation, Value::List arguments = {});
bool buyFromServer(NetAbstract& unit, std::string_view operation, Value::List arguments, Purchase purchase);

// For what `send` sends in another way. `answer` is the operation that answers it; none: the next message.
bool askServer(std::string_view answer, const std::function<void()>& send, bool can_be_closed = false);
bool buyFromServer(std::string_view answer, const std::function<void()>& send, Purchase purchase);

// False, with a word to the player, while it is unknown whether the last one was paid.
bool mayStartPurchase();

inline CallbackSlot<bool> lostPurchaseCallback; // the player has just been told whether it was bought

// --- for the link ---

void forgetRequests();                                  // a new start of the game
void hearMessage(const std::function<void()>& handle);  // every message from a server is handled inside
void operationWasAnswered(std::int64_t operation_code); // before the answer's handler runs
void serverHasToldItsData();                            // over this link, all of it
void requestsAreLost();                                 // the link has gone, or a reset begins
void watchRequests();                                   // in each pass of the data loop
