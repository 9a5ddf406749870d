#include "core/log.h"

#include <cstdio>

namespace
{
bool debug_lines = false;
LogListener listener = nullptr;
}

bool logsDebugLines()
{
	return debug_lines;
}

void setDebugLines(bool on)
{
	debug_lines = on;
}

void writeLogLine(const std::string& line)
{
	if (listener)
		return listener(line);
	std::fprintf(stderr, "%s\n", line.c_str());
}

void setLogListener(LogListener new_listener)
{
	listener = new_listener;
}
