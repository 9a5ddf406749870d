// A weak reference to an object that others own, mostly a node of the scene. It reads as null once the object
// is destroyed, removed from the screen for good, or reused by a pool. Check it, use it, and keep no plain
// pointer across frames.
#pragma once

#include "core/lifetime.h"

#include <memory>

template <class T>
class Handle
{
public:
	Handle() = default;
	Handle(std::nullptr_t) {}
	Handle(T* thing) : thing_(thing)
	{
		if (thing)
			life_ = thing->lifetime().token();
	}
	template <class U>
	Handle(const std::shared_ptr<U>& thing) : Handle(static_cast<T*>(thing.get()))
	{
	}

	T* get() const { return life_.expired() ? nullptr : thing_; }
	T* operator->() const { return get(); }
	T& operator*() const { return *get(); }
	explicit operator bool() const { return get() != nullptr; }
	bool operator==(const Handle& other) const { return get() == other.get(); }

	// A dynamic cast: `handle.as<Label>()`; null when the object is of another type.
	template <class U>
	U* as() const
	{
		return dynamic_cast<U*>(get());
	}

private:
	T* thing_ = nullptr;
	Lifetime::Token life_;
};
