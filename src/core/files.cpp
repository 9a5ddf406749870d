#include "core/files.h"

#include "core/log.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <string>

namespace
{
bool writeWhole(const std::string& file, std::string_view text)
{
	const int out = ::open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
	if (out < 0)
		return false;
	while (!text.empty())
	{
		const ssize_t written = ::write(out, text.data(), text.size());
		if (written < 0 && errno == EINTR)
			continue;
		if (written <= 0)
			break;
		text.remove_prefix(static_cast<std::size_t>(written));
	}
	// The new text must have reached the disk before its name replaces the old one.
	const bool kept = text.empty() && ::fsync(out) == 0;
	return ::close(out) == 0 && kept;
}
}

std::optional<std::string> readFile(const std::filesystem::path& file)
{
	std::error_code failed;
	std::ifstream in(file, std::ios::binary | std::ios::ate);
	// The length of the open file: by now its name may belong to another one.
	const std::streamoff length = in ? std::streamoff(in.tellg()) : -1;
	if (length < 0 || std::filesystem::is_directory(file, failed))
		return {};
	std::string text(static_cast<std::size_t>(length), '\0');
	in.seekg(0);
	in.read(text.data(), std::ssize(text));
	text.resize(static_cast<std::size_t>(in.gcount())); // it may have become shorter
	return in.bad() ? std::nullopt : std::optional(std::move(text));
}

bool replaceFile(const std::filesystem::path& file, std::string_view text)
{
	std::error_code failed;
	std::filesystem::create_directories(file.parent_path(), failed);
	const std::string beside = file.string() + ".new";
	if (writeWhole(beside, text) && ::rename(beside.c_str(), file.c_str()) == 0)
		return true;
	force_print("cannot write", file.string() + ":", std::strerror(errno));
	std::filesystem::remove(beside, failed);
	return false;
}
