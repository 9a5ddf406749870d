// Lets a SQLite database save without waiting for the disk. A transaction is only added to a log beside the
// file: that outlives the process at once, and a power cut takes whole transactions from its end or nothing.
// All that does wait for the disk is a job of core/disk_work.h.
#pragma once

#include "core/disk_work.h"

struct sqlite3;

class WriteAheadLog
{
public:
	void begin(sqlite3* connection); // a database that cannot have such a log keeps its journal
	void end();                      // before the connection is closed

	DiskJob sync() const; // once it is done, not even a power cut takes what was saved until now

	// Moves what the log holds into the file and starts it anew. The connection is the disk thread's for that
	// moment, so whoever uses it asks for it first.
	void fold();
	void foldWhenDue();                      // when the log is long, or is to be wiped
	void wipeSoon() { wipe_is_due_ = true; } // no trace is to stay of what has been deleted or replaced
	bool isFolding() const { return !folding_.isDone(); }
	void waitForConnection() const { folding_.wait(); }

private:
	sqlite3* connection_ = nullptr;
	int pages_ = 0;
	bool wipe_is_due_ = false;
	DiskJob folding_;
};
