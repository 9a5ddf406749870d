// What the game tells its makers. Most lines appear in a debug build only; `tlog` and `force_print` always.
// Nothing secret goes into a log. (`log` itself belongs to the mathematicians: use `dlog`.)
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

// Something is wrong, and the game goes on. Noticed by tests, which fail on a line that they did not expect.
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

// The game asked for something by name that is not there: a frame, a layout, a sound, a text, a handler. It
// goes on without, but no test and no `playtest` run passes with such a line.
constexpr const char* asked_in_vain = "asked for in vain:";

template <class... Values>
void logMissing(const Values&... what)
{
	writeLogLine(joinedText(asked_in_vain, what...));
}
