// Coroutines, for sequences that pause in the middle and go on later: the firing of the special pieces that
// are left when a level is won. Finished coroutines are pooled and used again. Only the routine's own body
// may suspend, never a function that it calls: call, look at the result, suspend.
#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

constexpr int THREAD_END = 99999999; // the value with which a routine reports that it has come to its end

// What a coroutine's body returns. The body begins with the argument of the first `co_resume`.
class Routine
{
public:
	struct promise_type
	{
		int value = 0;    // handed out by the last suspension
		int argument = 0; // handed in by the resume that continues
		bool failed = false;

		Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
		std::suspend_always initial_suspend() noexcept { return {}; }
		std::suspend_always final_suspend() noexcept { return {}; }
		void return_void() { value = THREAD_END; }
		void unhandled_exception();
	};
	using Handle = std::coroutine_handle<promise_type>;

	Routine() = default;
	explicit Routine(Handle handle) : handle_(handle) {}
	Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
	Routine& operator=(Routine&& other) noexcept
	{
		std::swap(handle_, other.handle_);
		return *this;
	}
	~Routine()
	{
		if (handle_)
			handle_.destroy();
	}

	Handle handle() const { return handle_; }

private:
	Handle handle_;
};

class Coroutine; // a pooled coroutine

namespace Co_thread
{
using Body = std::function<Routine(int argument)>;

// The coroutine and its run number, which is never used twice. The body starts with the first resume.
std::pair<std::shared_ptr<Coroutine>, int> co_create(Body body);

// Runs until the next suspension and gives its value, THREAD_END when the body has returned, and nothing when
// it failed: such a coroutine is dead.
std::optional<int> co_resume(const std::shared_ptr<Coroutine>& coroutine, int argument = 0);

// `const int given = co_await co_suspend(value);` inside a body.
struct Suspension
{
	int value;
	Routine::Handle routine = {};

	bool await_ready() const noexcept { return false; }
	void await_suspend(Routine::Handle handle) noexcept
	{
		routine = handle;
		handle.promise().value = value;
	}
	int await_resume() const noexcept { return routine.promise().argument; }
};
inline Suspension co_suspend(int value = 0)
{
	return {value};
}
inline constexpr auto& co_pause = co_suspend; // aliases
inline constexpr auto& co_wait = co_suspend;
inline constexpr auto& co_re_run = co_suspend;

// --- Currently unused: kept as part of the interface.
std::optional<int> co_start(const std::shared_ptr<Coroutine>& coroutine, int argument = 0);
}
