// A value in a level file together with its path, so that an error message can name the field. A value that
// does not fit is refused with a `LevelError`.
#pragma once

#include "board/cells.h"
#include "core/value.h"

#include <initializer_list>
#include <map>
#include <string>
#include <utility>
#include <vector>

class Field
{
public:
	Field(const Value& value, std::string name) : value_(&value), name_(std::move(name)) {}

	[[noreturn]] void refuse(const std::string& what) const;

	bool given() const { return !value_->isNone(); }
	bool isRecord() const { return value_->isRecord(); }
	bool isEmpty() const
	{
		return !given() ||
			((isRecord() || value_->isList()) && value_->record().empty() && value_->list().empty());
	}

	int whole() const;
	int whole(int otherwise) const { return given() ? whole() : otherwise; }
	int atLeast(int lowest) const;
	int between(int lowest, int highest) const;
	int oneOf(std::initializer_list<int> allowed) const;
	double number() const;
	bool boolean(bool otherwise) const;
	std::string text() const;

	Field operator[](const char* field) const;
	std::vector<Field> list() const;
	std::vector<int> wholes() const;
	std::vector<std::pair<std::string, Field>> named() const;

	// A record whose names are numbers, in the order of these numbers.
	std::map<int, Field> numbered(int lowest, int highest) const;
	std::map<int, Field> byColumn() const { return numbered(1, pMaxCol); }
	std::map<int, Field> byCell() const;

	int cellKey(int key) const;
	int cellKey() const { return cellKey(whole()); }
	std::vector<int> cellKeys() const;
	Cell cell() const; // [row, column]

private:
	const Value* value_;
	std::string name_;
};
