#include "core/coroutine.h"

#include "core/log.h"

#include <exception>
#include <vector>

class Coroutine
{
public:
	Co_thread::Body body;
	Routine routine; // made by the first resume
};

namespace
{
std::vector<std::shared_ptr<Coroutine>> idle; // the last one to become idle is handed out first
int last_run = 1;
}

void Routine::promise_type::unhandled_exception()
{
	failed = true;
	try
	{
		throw;
	}
	catch (const std::exception& error)
	{
		logerror("a routine failed:", error.what());
	}
	catch (...)
	{
		logerror("a routine failed");
	}
}

std::pair<std::shared_ptr<Coroutine>, int> Co_thread::co_create(Body body)
{
	std::shared_ptr<Coroutine> coroutine;
	if (idle.empty())
	{
		coroutine = std::make_shared<Coroutine>();
	}
	else
	{
		coroutine = std::move(idle.back());
		idle.pop_back();
	}
	coroutine->body = std::move(body);
	return {coroutine, ++last_run};
}

std::optional<int> Co_thread::co_resume(const std::shared_ptr<Coroutine>& coroutine, int argument)
{
	if (!coroutine || !coroutine->body)
		return std::nullopt;
	if (!coroutine->routine.handle())
		coroutine->routine = coroutine->body(argument);

	const Routine::Handle routine = coroutine->routine.handle();
	routine.promise().argument = argument;
	routine.resume();
	const int value = routine.promise().value;
	if (!routine.done())
		return value;

	const bool failed = routine.promise().failed;
	coroutine->routine = {};
	coroutine->body = nullptr;
	if (failed)
		return std::nullopt;
	idle.push_back(coroutine);
	return THREAD_END;
}

std::optional<int> Co_thread::co_start(const std::shared_ptr<Coroutine>& coroutine, int argument)
{
	return co_resume(coroutine, argument);
}
