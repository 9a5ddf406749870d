// A place where one screen leaves a function for another to call: holds a function or nothing. The function
// belongs to an owner, and the slot is empty once that owner is gone; a function that another owner has set
// since then stays. Handlers often empty their own slot while they run, so a call runs a copy.
#pragma once

#include "core/lifetime.h"

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

// A node, or an open popup.
template <class Owner>
concept HasLifetime = requires(const Owner& owner) { owner.lifetime().token(); };

template <class... Args>
class CallbackSlot
{
public:
	using Function = std::function<void(Args...)>;

	// Does nothing when the owner has gone already: the slot keeps what it holds.
	void set(const Lifetime& owner, Function function)
	{
		if (owner.token().expired())
			return;
		clear();
		borrow(owner, std::move(function));
	}
	void set(const HasLifetime auto& owner, Function function) { set(owner.lifetime(), std::move(function)); }

	// For a popup over a screen that listens to the same slot: when the popup goes, the screen hears again.
	void borrow(const Lifetime& owner, Function function)
	{
		std::erase_if(holders_, [](const Holder& holder) { return holder.owner.expired(); });
		holders_.push_back({owner.token(), std::move(function)});
	}
	void borrow(const HasLifetime auto& owner, Function function)
	{
		borrow(owner.lifetime(), std::move(function));
	}

	explicit operator bool() const { return bool(current()); }
	void clear() { holders_.clear(); }

	// Calls the function that the slot holds; an empty slot is fine and does nothing.
	void operator()(Args... args) const
	{
		if (const Function function = current())
			function(std::forward<Args>(args)...);
	}

	// For slots that are used once: emptied first, so that the function may fill it anew.
	void callAndClear(Args... args)
	{
		const Function function = current();
		clear();
		if (function)
			function(std::forward<Args>(args)...);
	}

private:
	struct Holder
	{
		Lifetime::Token owner;
		Function function;
	};

	Function current() const
	{
		for (auto holder = holders_.rbegin(); holder != holders_.rend(); ++holder)
			if (!holder->owner.expired())
				return holder->function;
		return nullptr;
	}

	std::vector<Holder> holders_; // the latest last
};

class Value;
using ResultSlot = CallbackSlot<std::int64_t, Value>; // the server's result, and what it adds
