// The developers' log. Most lines appear only with `./play --debug`; those of `tlog`, `force_print` and
// `logMissing` always. Nothing secret goes into a log. (The name `log` is taken by <cmath>: use `dlog`.)
#pragma once

#include <sstream>
#include <string>

bool logsDebugLines();
void setDebugLines(bool on); // follows `DebugMode`
void writeLogLine(const std::string& line);

// Tests and `playtest` listen: with a listener, every line goes there and not to the console.
using LogListener = void (*)(const std::string& line);
void setLogListener(LogListener listener);

template <class... Values>
std::string joinedText(const Values&... values)
{
	std::ostringstream line;
	line << std::boolalpha;
	int count = 0;
	((line << (count++ ? " " : "") << values), ...);
	return line.str();
}

template <class... Values>
void force_print(const Values&... values)
{
	writeLogLine(joinedText(values...));
}

template <class... Values>
void tlog(const Values&... values)
{
	writeLogLine(joinedText("[SCRIPT ERROR] >>", values...));
}

template <class... Values>
void dlog(const Values&... values)
{
	if (logsDebugLines())
		writeLogLine(joinedText(values...));
}

// Something is wrong, and the game goes on. Shown as by `dlog`.
template <class... Values>
void logerror(const Values&... values)
{
	dlog(values...);
}

template <class... Values>
void logwarn(const Values&... values)
{
	dlog(values...);
}

// A lookup by name has failed: a frame, a layout, a sound, a text, a handler. The game goes on without it,
// but no test and no `playtest` run passes with such a line.
constexpr const char* not_found_prefix = "not found:";

template <class... Values>
void logMissing(const Values&... what)
{
	writeLogLine(joinedText(not_found_prefix, what...));
}
