// Several creatures act at once, and the board goes on when the last one is done.
#pragma once

#include <cstddef>
#include <functional>
#include <memory>

// The function that this returns calls `then` at its `count`-th call.
inline std::function<void()> afterAll(std::size_t count, std::function<void()> then)
{
	return [left = std::make_shared<std::size_t>(count), then = std::move(then)]
	{
		if (--*left == 0)
			then();
	};
}
