// Keeps disk waits off the main thread. While a `DiskThread` exists, jobs run on a worker thread, one after
// the other in the order in which they were given. Without a `DiskThread`, as in tests and `playtest`, each
// job runs at once. A job must not touch the game's state: it captures copies.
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
	DiskJob() = default; // an empty job: done, and successful
	explicit DiskJob(std::function<bool()> work);

	bool isDone() const;
	bool hasFailed() const { return isDone() && !wait(); }
	bool wait() const; // blocks; returns whether the job succeeded

private:
	std::shared_future<bool> result_;
};
