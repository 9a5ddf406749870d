// A place where one screen leaves a function for another to call: holds a function or nothing.
// Handlers often empty their own slot while they run, so a call runs a copy.
#pragma once

#include <functional>
#include <utility>

template <class... Args>
class CallbackSlot
{
public:
	using Function = std::function<void(Args...)>;

	CallbackSlot() = default;
	CallbackSlot& operator=(Function function)
	{
		function_ = std::move(function);
		return *this;
	}

	explicit operator bool() const { return static_cast<bool>(function_); }
	void clear() { function_ = nullptr; }

	// Calls the function that the slot holds; an empty slot is fine and does nothing.
	void operator()(Args... args) const
	{
		if (const Function function = function_)
			function(std::forward<Args>(args)...);
	}

	// For slots that are used once: emptied first, so that the function may fill it anew.
	void callAndClear(Args... args)
	{
		if (const Function function = std::exchange(function_, nullptr))
			function(std::forward<Args>(args)...);
	}

private:
	Function function_;
};
