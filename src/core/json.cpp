#include "core/json.h"

#include <nlohmann/json.hpp>

namespace
{
using Json = nlohmann::json;

constexpr int deepest = 24; // lists within lists; what lies deeper reads as nothing

Value valueOf(const Json& json, int depth = 0)
{
	if (depth > deepest)
		return {};
	switch (json.type())
	{
	case Json::value_t::boolean:
		return json.get<bool>();
	case Json::value_t::number_integer:
	case Json::value_t::number_unsigned:
		return json.get<std::int64_t>();
	case Json::value_t::number_float:
		return json.get<double>();
	case Json::value_t::string:
		return json.get<std::string>();
	case Json::value_t::array:
	{
		Value::List list;
		for (const Json& entry : json)
			list.push_back(valueOf(entry, depth + 1));
		return list;
	}
	case Json::value_t::object:
	{
		Value::Record record;
		for (const auto& [key, entry] : json.items())
			record[key] = valueOf(entry, depth + 1);
		return record;
	}
	default:
		return {};
	}
}

Json jsonOf(const Value& value)
{
	if (value.isBool())
		return value.boolean();
	if (value.isWhole())
		return value.whole();
	if (value.isNumber())
		return value.number();
	if (value.isText())
		return value.text();
	if (value.isNone())
		return nullptr;
	Json json = value.isList() ? Json::array() : Json::object();
	for (const Value& entry : value.list())
		json.push_back(jsonOf(entry));
	for (const auto& [key, entry] : value.record())
		json[key] = jsonOf(entry);
	return json;
}
}

std::optional<Value> parseJson(std::string_view text)
{
	const Json json = Json::parse(text, nullptr, false);
	if (json.is_discarded())
		return {};
	return valueOf(json);
}

std::string writeJson(const Value& value)
{
	return jsonOf(value).dump(1, '\t', false, Json::error_handler_t::replace) + "\n";
}
