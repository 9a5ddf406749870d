// Every delayed step, callback and handle belongs to an owner that can end: an attempt at a level, a visit to
// a screen, a node, the app itself. When the owner's lifetime ends, they are dropped. That is why no callback
// in this game asks whether its screen is still there.
#pragma once

#include <memory>

class Lifetime
{
public:
	using Token = std::weak_ptr<const int>;

	Lifetime() = default;
	Lifetime(const Lifetime&) = delete;
	Lifetime& operator=(const Lifetime&) = delete;

	// Drops all that belonged to the owner until now; the owner can be used again.
	void renew() { life_.reset(); }

	// For good: what is bound to it from now on never runs.
	void end() { life_ = {std::shared_ptr<const int>(), &nothing}; }

	Token token() const
	{
		if (!life_)
			life_ = std::make_shared<const int>(0);
		return life_;
	}

private:
	static constexpr int nothing = 0; // a pointer that keeps nothing alive: its tokens have expired

	mutable std::shared_ptr<const int> life_; // allocated on first use: most nodes never need it
};

// Ends with the process.
Lifetime& appLifetime();

const Lifetime& endedLifetime(); // of an owner that is gone
