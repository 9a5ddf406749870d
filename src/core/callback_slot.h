// A place where one screen leaves a function for another to call: holds a function or nothing. The function
// belongs to an owner, and the slot is empty when that one goes; whoever has set it since is not disturbed.
// Handlers often empty their own slot while they run, so a call runs a copy.
#pragma once

#include "core/lifetime.h"

#include <functional>
#include <utility>

// A node, or an open popup.
template <class Owner>
concept HasLifetime = requires(const Owner& owner)
{
	owner.lifetime().token();
};

template <class... Args>
class CallbackSlot
{
public:
	using Function = std::function<void(Args...)>;

	void set(const Lifetime& owner, Function function)
	{
		owner_ = owner.token();
		function_ = std::move(function);
	}
	void set(const HasLifetime auto& owner, Function function) { set(owner.lifetime(), std::move(function)); }

	explicit operator bool() const { return function_ && !owner_.expired(); }
	void clear() { function_ = nullptr; }

	// Calls the function that the slot holds; an empty slot is fine and does nothing.
	void operator()(Args... args) const
	{
		if (const Function function = function_; *this)
			function(std::forward<Args>(args)...);
	}

	// For slots that are used once: emptied first, so that the function may fill it anew.
	void callAndClear(Args... args)
	{
		if (const Function function = std::exchange(function_, nullptr); function && !owner_.expired())
			function(std::forward<Args>(args)...);
	}

private:
	Lifetime::Token owner_;
	Function function_;
};
