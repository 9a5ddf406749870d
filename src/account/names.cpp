#include "account/names.h"

#include "core/assets.h"
#include "core/chance.h"
#include "core/files.h"
#include "core/log.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <vector>

namespace
{
std::vector<std::string> wordsOf(const char* file)
{
	const auto bytes = readFile(assetFile(file));
	const nlohmann::json words = nlohmann::json::parse(bytes.value_or(""), nullptr, false);
	if (words.is_array())
		return words.get<std::vector<std::string>>();
	force_print("this list of words cannot be read:", file);
	return {};
}
}

std::string GetRandomName()
{
	static const std::vector<std::string> names = wordsOf("texts/names.json");
	return names.empty() ? "username"
						 : names[static_cast<std::size_t>(randomUpTo(static_cast<int>(names.size()))) - 1];
}

bool CheckIsBadWords(const std::string& name)
{
	static const std::vector<std::string> banned = wordsOf("texts/banned_words.json");
	return std::any_of(banned.begin(), banned.end(),
		[&name](const std::string& word) { return !word.empty() && name.find(word) != std::string::npos; });
}
