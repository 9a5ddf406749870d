#include "server/gift_codes.h"

#include "core/files.h"
#include "core/json.h"
#include "rules/shop/items.h"

#include <sodium.h>

#include <algorithm>

namespace
{
constexpr const char* file_name = "gift_codes.json";
constexpr std::int64_t most_of_a_kind = 1'000'000; // a typing mistake ruins nobody's game

constexpr std::string_view code_letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789"; // none looks like another
constexpr int drawn_letters = 10;

// Nobody has this id. The first hosts' files name it in a code that was meant for everybody.
constexpr std::int64_t anybodys_old_id = 100001;

std::int64_t amountIn(const Value& value)
{
	return std::clamp<std::int64_t>(value.whole(), 0, most_of_a_kind);
}

std::string drawCode()
{
	std::string code = "LOTUS";
	for (int i = 0; i < drawn_letters; ++i)
		code += code_letters[randombytes_uniform(static_cast<std::uint32_t>(code_letters.size()))];
	return code;
}

Value piecesOf(int item, int count)
{
	return Value::List{Value(Value::List{item, count})};
}
}

std::optional<GiftCode> findGiftCode(const std::filesystem::path& folder, const std::string& code)
{
	const Value codes = parseJson(readFile(folder / file_name).value_or("")).value_or(Value());
	const Value& entry = codes[std::string_view(code)];
	if (!entry.isRecord())
		return std::nullopt;
	GiftCode gift{.reward = {.money = amountIn(entry["coins"]), .gold = amountIn(entry["gold"])},
		.context = entry["context"].text(),
		.player = entry["player"].whole()};
	if (gift.player == anybodys_old_id)
		gift.player = 0;
	for (const Value& item : entry["items"].list())
		if (itemInfo(item[0].whole()) && amountIn(item[1]) > 0)
			gift.reward.items.push_back({item[0].whole(), amountIn(item[1])});
	return gift;
}

void drawFirstGiftCodes(const std::filesystem::path& folder)
{
	std::error_code trouble;
	if (std::filesystem::exists(folder / file_name, trouble) || trouble || sodium_init() < 0)
		return;
	Value::Record codes;
	codes[drawCode()] = Value::Record{{"gold", 20}, {"coins", 5000}, {"context", "ของขวัญจากธารบัว"}};
	codes[drawCode()] = Value::Record{{"items", piecesOf(STAMINA_ITEM_5, 3)}};
	codes[drawCode()] = Value::Record{{"gold", 50}, {"items", piecesOf(ENERGY_ITEM, 1)}};
	replaceFile(folder / file_name, writeJson(codes));
}
