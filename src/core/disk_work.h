// Waiting for the disk is no work for the thread that draws. While a `DiskThread` lives, such jobs are done
// behind the game's back, one after the other in the order in which they were given. Without one, as in tests
// and `playtest`, each is done at once. A job touches nothing of the game: it takes copies along.
#pragma once

#include <functional>
#include <future>

class DiskThread
{
public:
	DiskThread();
	~DiskThread(); // the jobs that are left are done first
	DiskThread(const DiskThread&) = delete;
	DiskThread& operator=(const DiskThread&) = delete;
};

class DiskJob
{
public:
	DiskJob() = default; // nothing to do, and that went well
	explicit DiskJob(std::function<bool()> work);

	bool isDone() const;
	bool hasFailed() const { return isDone() && !wait(); }
	bool wait() const; // whether it went well

private:
	std::shared_future<bool> result_;
};
