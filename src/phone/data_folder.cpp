#include "phone/data_folder.h"

#include "phone/storage.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace fs = std::filesystem;

void makeDataFolder(const fs::path& folder)
{
	std::error_code failed;
	const bool is_there = fs::exists(folder, failed);
	fs::create_directories(folder, failed);
	if (!is_there || fs::equivalent(folder, usersFolder(), failed))
		fs::permissions(
			folder, fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, failed);
}

// The lock is on the folder itself, which may be read-only, and goes with the process however that ends.
bool claimDataFolder(const fs::path& folder)
{
	makeDataFolder(folder);
	const int held = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
	if (held < 0 || ::flock(held, LOCK_EX | LOCK_NB) == 0)
		return true;
	const bool is_taken = errno == EWOULDBLOCK;
	::close(held);
	return !is_taken;
}
