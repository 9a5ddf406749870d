#include "runtime/texts.h"

#include "core/assets.h"
#include "core/chance.h"
#include "core/files.h"
#include "core/json.h"
#include "core/log.h"

#include <map>
#include <stdexcept>

namespace
{
constexpr int first_fail_tip = 549;
constexpr int last_fail_tip = 557;

std::map<int, std::string> texts;
}

void loadTexts()
{
	const auto table = parseJson(readFile(assetFile("texts/th.json")).value_or(""));
	if (!table || table->list().empty())
		throw std::runtime_error("the game's texts are missing");
	texts.clear();
	for (const Value& entry : table->list())
		texts[static_cast<int>(entry["id"].whole())] = entry["th"].text();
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
		const std::string digits = std::to_string(value);
		result.replace(place, 2, digits);
		from = place + digits.size();
	}
	return result;
}

const std::string& getRandomFailTip()
{
	return text(randomBetween(first_fail_tip, last_fail_tip));
}
