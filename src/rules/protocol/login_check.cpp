#include "rules/protocol/login_check.h"

#include <string>

namespace
{
std::uint32_t crc32(std::string_view bytes)
{
	std::uint32_t sum = 0xffffffffu;
	for (const char byte : bytes)
	{
		sum ^= static_cast<unsigned char>(byte);
		for (int bit = 0; bit < 8; ++bit)
			sum = sum >> 1 ^ (sum & 1 ? 0xedb88320u : 0);
	}
	return ~sum;
}
}

std::int64_t loginCheckValue(std::string_view device_id, std::string_view secret_word)
{
	const std::string with_word = std::string(device_id) + std::string(secret_word);
	return crc32(std::to_string(crc32(device_id)) + ":" + std::to_string(crc32(with_word)));
}
