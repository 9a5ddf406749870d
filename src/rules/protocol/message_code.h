// Messages and operations travel as numbers. The game and its servers work the number out from the name, so
// there is no table to keep in step.
#pragma once

#include <cstdint>
#include <string_view>

// The same name gives the same code on every machine; a code is above 0 and fits 31 bits.
constexpr std::int64_t cGetMessageCode(std::string_view name)
{
	std::uint32_t code = 2166136261u;
	for (const char letter : name)
		code = (code ^ static_cast<unsigned char>(letter)) * 16777619u;
	return (code & 0x7fffffff) | 1;
}
