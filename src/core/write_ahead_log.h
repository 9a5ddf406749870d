// Lets a SQLite database commit without waiting for the disk. A transaction is only appended to the
// write-ahead log: it survives a crash of the process at once, and a power cut can only lose the latest
// transactions, whole. Syncs and checkpoints, which do wait, are jobs of core/disk_work.h.
#pragma once

#include "core/disk_work.h"

struct sqlite3;

class WriteAheadLog
{
public:
	void begin(sqlite3* connection); // a database that cannot have such a log keeps its journal
	void end();                      // before the connection is closed

	DiskJob sync() const; // once the job is done, all commits until now survive a power cut

	// A checkpoint: moves the log's pages into the database file and restarts the log. The disk thread uses
	// the connection meanwhile, so other users call `waitForConnection` first.
	void startCheckpoint();
	void checkpointWhenDue();                // when the log is long, or is to be wiped
	void wipeSoon() { wipe_is_due_ = true; } // no trace is to stay of what has been deleted or replaced
	bool isCheckpointing() const { return !checkpoint_.isDone(); }
	void waitForConnection() const { checkpoint_.wait(); }

private:
	sqlite3* connection_ = nullptr;
	int pages_ = 0;
	bool wipe_is_due_ = false;
	DiskJob checkpoint_;
};
