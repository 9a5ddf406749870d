#include "core/disk_work.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace
{
using Job = std::packaged_task<bool()>;

std::thread worker;
std::mutex guard; // of the two below
std::deque<Job> jobs;
bool closing = false;
std::condition_variable news;

Job nextJob() // none at the end
{
	std::unique_lock lock(guard);
	news.wait(lock, [] { return closing || !jobs.empty(); });
	if (jobs.empty())
		return {};
	Job job = std::move(jobs.front());
	jobs.pop_front();
	return job;
}
}

DiskThread::DiskThread()
{
	closing = false;
	worker = std::thread(
		[]
		{
			for (Job job = nextJob(); job.valid(); job = nextJob())
				job();
		});
}

DiskThread::~DiskThread()
{
	{
		const std::lock_guard lock(guard);
		closing = true;
	}
	news.notify_one();
	worker.join();
}

DiskJob::DiskJob(std::function<bool()> work)
{
	Job job(std::move(work));
	result_ = job.get_future();
	if (!worker.joinable())
	{
		job();
		return;
	}
	const std::lock_guard lock(guard);
	jobs.push_back(std::move(job));
	news.notify_one();
}

bool DiskJob::isDone() const
{
	return !result_.valid() || result_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

bool DiskJob::wait() const
{
	return !result_.valid() || result_.get();
}
