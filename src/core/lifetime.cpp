#include "core/lifetime.h"

Lifetime& appLifetime()
{
	static Lifetime lifetime;
	return lifetime;
}

const Lifetime& endedLifetime()
{
	static Lifetime lifetime;
	lifetime.end();
	return lifetime;
}
