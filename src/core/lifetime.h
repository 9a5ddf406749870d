// Everything that waits belongs to something that can end: an attempt at a level, a visit to a screen,
// a node, the app itself. When the owner goes, what belongs to it goes too. That is why no callback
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

	// Ends all that belonged to the owner until now; the owner itself begins anew.
	void renew() { life_.reset(); }

	Token token() const
	{
		if (!life_)
			life_ = std::make_shared<const int>(0);
		return life_;
	}

private:
	mutable std::shared_ptr<const int> life_; // made when somebody asks: most nodes own nothing that waits
};

// Ends with the process.
Lifetime& appLifetime();
