#include "board/field.h"

#include "board/level.h"

#include <algorithm>
#include <charconv>

void Field::refuse(const std::string& what) const
{
	throw LevelError(name_ + ": " + what);
}

int Field::whole() const
{
	if (!value_->isWhole())
		refuse("expected a whole number");
	const std::int64_t value = value_->whole();
	if (value < -1'000'000'000 || value > 1'000'000'000)
		refuse("the number is too large");
	return static_cast<int>(value);
}

int Field::atLeast(int lowest) const
{
	if (whole() < lowest)
		refuse("expected at least " + std::to_string(lowest));
	return whole();
}

int Field::between(int lowest, int highest) const
{
	if (whole() < lowest || whole() > highest)
		refuse("expected a number from " + std::to_string(lowest) + " to " + std::to_string(highest));
	return whole();
}

int Field::oneOf(std::initializer_list<int> allowed) const
{
	if (std::find(allowed.begin(), allowed.end(), whole()) != allowed.end())
		return whole();
	std::string numbers;
	for (const int number : allowed)
		numbers += " " + std::to_string(number);
	refuse("expected one of" + numbers);
}

double Field::number() const
{
	if (!value_->isNumber())
		refuse("expected a number");
	return value_->number();
}

bool Field::boolean(bool otherwise) const
{
	if (!given())
		return otherwise;
	if (!value_->isBool())
		refuse("expected true or false");
	return value_->boolean();
}

std::string Field::text() const
{
	if (!given())
		return {};
	if (!value_->isText())
		refuse("expected a text");
	return value_->text();
}

Field Field::operator[](const char* field) const
{
	if (given() && !value_->isRecord())
		refuse("expected a record");
	return {(*value_)[std::string_view(field)], name_.empty() ? field : name_ + "." + field};
}

std::vector<Field> Field::list() const
{
	std::vector<Field> entries;
	if (given() && !value_->isList())
		refuse("expected a list");
	for (const Value& entry : value_->list())
		entries.emplace_back(entry, name_ + "[" + std::to_string(entries.size() + 1) + "]");
	return entries;
}

std::vector<int> Field::wholes() const
{
	std::vector<int> numbers;
	for (const Field& entry : list())
		numbers.push_back(entry.whole());
	return numbers;
}

std::vector<std::pair<std::string, Field>> Field::named() const
{
	std::vector<std::pair<std::string, Field>> entries;
	if (given() && !value_->isRecord())
		refuse("expected a record");
	for (const auto& [name, entry] : value_->record())
		entries.emplace_back(name, Field(entry, name_ + "." + name));
	return entries;
}

std::map<int, Field> Field::numbered(int lowest, int highest) const
{
	std::map<int, Field> entries;
	for (const auto& [name, entry] : named())
	{
		int number = 0;
		const auto end = name.data() + name.size();
		if (const auto [stop, error] = std::from_chars(name.data(), end, number);
			error != std::errc{} || stop != end || number < lowest || number > highest)
			entry.refuse(
				"expected a number from " + std::to_string(lowest) + " to " + std::to_string(highest));
		entries.emplace(number, entry);
	}
	return entries;
}

std::map<int, Field> Field::byCell() const
{
	std::map<int, Field> entries = numbered(11, 88);
	for (const auto& [key, entry] : entries)
		entry.cellKey(key);
	return entries;
}

int Field::cellKey(int key) const
{
	if (!getRowCol(key).isOnBoard())
		refuse("there is no cell " + std::to_string(key));
	return key;
}

std::vector<int> Field::cellKeys() const
{
	std::vector<int> keys;
	for (const Field& entry : list())
		keys.push_back(entry.cellKey());
	return keys;
}

Cell Field::cell() const
{
	const std::vector<int> place = wholes();
	if (place.size() != 2 || !checkBound(place[0], place[1]))
		refuse("expected [row, column] on the board");
	return {place[0], place[1]};
}
