#include "core/dumps.h"

#include "core/log.h"

namespace
{
constexpr int deepest_level = 8;

bool isTable(const Value& value)
{
	return value.isList() || value.isRecord();
}

std::string identity(const Value& table)
{
	return joinedText("table:", static_cast<const void*>(&table));
}

std::string asText(const Value& value)
{
	if (isTable(value))
		return identity(value);
	if (value.isNone())
		return "nil";
	if (value.isBool())
		return joinedText(value.boolean());
	if (value.isWhole())
		return joinedText(value.whole());
	return value.isText() ? value.text() : joinedText(value.number());
}

template <class Visit>
void forEachEntry(const Value& table, Visit visit)
{
	for (std::size_t place = 0; place < table.list().size(); ++place)
		visit(std::to_string(place), table.list()[place]);
	for (const auto& [key, value] : table.record())
		visit(key, value);
}

void printLevel(const Value& table, int level)
{
	const std::string indent(3 * static_cast<std::size_t>(level), ' ');
	dlog(indent + "== start === " + identity(table));
	forEachEntry(table,
		[&](const std::string& key, const Value& value)
		{
			const bool enters = isTable(value) && level < deepest_level;
			const std::string shown = value.isText() ? '"' + value.text() + '"' : asText(value);
			dlog(indent + key + " ---> " + (isTable(value) && !enters ? "... " : "") + shown);
			if (enters)
				printLevel(value, level + 1);
		});
	dlog(indent + "== end ===");
}
}

void printMore(const Value& value)
{
	if (!logsDebugLines())
		return;
	if (value.isNone())
		dlog("the table is nil");
	else if (!isTable(value))
		dlog("the param is not table");
	else
		printLevel(value, 0);
}

void printTable(const Value& value)
{
	if (logsDebugLines())
		forEachEntry(value,
			[](const std::string& key, const Value& entry) { dlog(key + " ----------> " + asText(entry)); });
}

void printMap(const Value& value)
{
	if (!logsDebugLines())
		return;
	forEachEntry(value,
		[](const std::string& key, const Value& entry)
		{
			dlog(key + "=====> " + asText(entry));
			printTable(entry);
		});
}
