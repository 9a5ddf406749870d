// A handle to something that others own, a node of the drawn scene for the most part. It reads none once that
// thing is gone, or was taken off the screen for good, or began a new life in other hands. Check it, use it,
// and keep no plain pointer across frames.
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

	// The thing as another kind of it: `handle.as<Label>()`; none when it is of another kind.
	template <class U>
	U* as() const
	{
		return dynamic_cast<U*>(get());
	}

private:
	T* thing_ = nullptr;
	Lifetime::Token life_;
};
