#include "runtime/text/texts.h"

#include "core/assets.h"
#include "core/chance.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"
#include "runtime/text/formats.h"

#include <map>
#include <stdexcept>

namespace
{
constexpr int first_fail_tip = 549;
constexpr int last_fail_tip = 557;

std::map<int, std::string> texts;

// A few old entries hold wide signs, which no Thai font has.
std::string withPlainSigns(std::string words)
{
	constexpr std::pair<std::string_view, std::string_view> signs[] = {{"！", "!"}, {"：", ": "}};
	for (const auto& [wide, plain] : signs)
		for (auto place = words.find(wide); place != std::string::npos; place = words.find(wide))
			words.replace(place, wide.size(), plain);
	return words;
}
}

void loadTexts()
{
	const auto table = parseJson(readFile(assetFile("texts/th.json")).value_or(""));
	if (!table || table->list().empty())
		throw std::runtime_error("the game's texts are missing");
	texts.clear();
	for (const Value& entry : table->list())
		texts[static_cast<int>(entry["id"].whole())] = withPlainSigns(entry["th"].text());
}

bool textExists(int number)
{
	return texts.contains(number);
}

const std::string& text(int number)
{
	const auto found = texts.find(number);
	if (found != texts.end())
		return found->second;
	static std::map<int, std::string> stand_ins;
	logMissing("text", number);
	return stand_ins[number] = "#" + std::to_string(number);
}

std::string textWith(int number, std::initializer_list<long long> values)
{
	std::string result = text(number);
	std::size_t from = 0;
	for (const long long value : values)
	{
		const std::size_t place = result.find("%d", from);
		if (place == std::string::npos)
			break;
		const std::string digits = getCommaNumberString(value);
		result.replace(place, 2, digits);
		from = place + digits.size();
	}
	return result;
}

const std::string& getRandomFailTip()
{
	return text(randomBetween(first_fail_tip, last_fail_tip));
}
