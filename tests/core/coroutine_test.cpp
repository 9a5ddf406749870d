#include "core/coroutine.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <vector>

namespace
{
Routine countUp(std::vector<int>& heard, int first)
{
	heard.push_back(first);
	heard.push_back(co_await Co_thread::co_suspend(10));
	heard.push_back(co_await Co_thread::co_suspend(20));
}

Routine fail()
{
	throw std::runtime_error("on purpose");
	co_return;
}
}

TEST(Coroutine, StopsGoesOnAndIsUsedAgain)
{
	std::vector<int> heard;
	const auto body = [&heard](int first) { return countUp(heard, first); };
	const auto [coroutine, run] = Co_thread::co_create(body);
	EXPECT_TRUE(heard.empty()) << "it starts with the first resume";
	EXPECT_EQ(Co_thread::co_start(coroutine, 1), 10);
	EXPECT_EQ(Co_thread::co_resume(coroutine, 2), 20);
	EXPECT_EQ(Co_thread::co_resume(coroutine, 3), THREAD_END);
	EXPECT_EQ(heard, (std::vector<int>{1, 2, 3}));

	const auto [again, next_run] = Co_thread::co_create(body);
	EXPECT_EQ(again, coroutine);
	EXPECT_EQ(next_run, run + 1);
	EXPECT_EQ(Co_thread::co_start(again, 4), 10);
}

TEST(Coroutine, AFailedOneIsDead)
{
	const auto failing = Co_thread::co_create([](int) { return fail(); }).first;
	EXPECT_EQ(Co_thread::co_start(failing), std::nullopt);
	EXPECT_EQ(Co_thread::co_resume(failing), std::nullopt);
	EXPECT_NE(Co_thread::co_create([](int) { return fail(); }).first, failing);
}
