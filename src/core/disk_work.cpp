#include "core/disk_work.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace
{
using Job = std::packaged_task<bool()>;

struct Worker
{
	std::thread thread;
	std::mutex guard; // of the two below
	std::deque<Job> jobs;
	bool closing = false;
	std::condition_variable news;

	~Worker() { end(); } // a library may call `exit` while jobs are left

	void work()
	{
		for (Job job = nextJob(); job.valid(); job = nextJob())
			job();
	}

	Job nextJob() // none at the end
	{
		std::unique_lock lock(guard);
		news.wait(lock, [this] { return closing || !jobs.empty(); });
		if (jobs.empty())
			return {};
		Job job = std::move(jobs.front());
		jobs.pop_front();
		return job;
	}

	void end()
	{
		{
			const std::lock_guard lock(guard);
			closing = true;
		}
		news.notify_one();
		if (thread.joinable())
			thread.join();
	}
};
Worker worker;
}

DiskThread::DiskThread()
{
	worker.closing = false;
	worker.thread = std::thread([] { worker.work(); });
}

DiskThread::~DiskThread()
{
	worker.end();
}

DiskJob::DiskJob(std::function<bool()> work)
{
	Job job(std::move(work));
	result_ = job.get_future();
	if (!worker.thread.joinable())
	{
		job();
		return;
	}
	const std::lock_guard lock(worker.guard);
	worker.jobs.push_back(std::move(job));
	worker.news.notify_one();
}

bool DiskJob::isDone() const
{
	return !result_.valid() || result_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

bool DiskJob::wait() const
{
	return !result_.valid() || result_.get();
}
