// The board has eight rows and eight columns. Row 1 is the lowest, column 1 the leftmost; pieces fall towards
// row 1. A cell's key is row x 10 + column. Whatever looks through the board goes by ascending key: that is
// why the same seed replays the same game.
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <compare>
#include <cstdint>
#include <initializer_list>
#include <utility>
#include <vector>

constexpr int pMaxRow = 8;
constexpr int pMaxCol = 8;

constexpr int getValue(int row, int col)
{
	return row * 10 + col;
}

struct Cell
{
	int row = 0;
	int col = 0;

	constexpr int key() const { return getValue(row, col); }
	constexpr bool isOnBoard() const { return row >= 1 && row <= pMaxRow && col >= 1 && col <= pMaxCol; }
	constexpr Cell below() const { return {row - 1, col}; }
	constexpr Cell above() const { return {row + 1, col}; }
	constexpr Cell left() const { return {row, col - 1}; }
	constexpr Cell right() const { return {row, col + 1}; }
	constexpr auto operator<=>(const Cell&) const = default;
};

constexpr Cell getRowCol(int key)
{
	return {key / 10, key % 10};
}

constexpr bool checkBound(int row, int col)
{
	return Cell{row, col}.isOnBoard();
}

// All 64 cells by ascending key.
constexpr std::array<Cell, pMaxRow * pMaxCol> all_cells = []
{
	std::array<Cell, pMaxRow * pMaxCol> cells{};
	int i = 0;
	for (int row = 1; row <= pMaxRow; ++row)
		for (int col = 1; col <= pMaxCol; ++col)
			cells[i++] = {row, col};
	return cells;
}();

// One value for each cell. The ring just outside the board (row or column 0 or 9) can be read too and stays
// as it was made, so rules that look at neighbours need no test for the edge.
template <class T>
class Grid
{
public:
	T& operator[](int key) { return values_[key]; }
	const T& operator[](int key) const { return values_[key]; }
	T& operator[](Cell cell) { return values_[cell.key()]; }
	const T& operator[](Cell cell) const { return values_[cell.key()]; }
	T& operator()(int row, int col) { return values_[getValue(row, col)]; }
	const T& operator()(int row, int col) const { return values_[getValue(row, col)]; }
	void fill(const T& value) { values_.fill(value); }
	bool operator==(const Grid&) const = default;

private:
	std::array<T, 100> values_{};
};

// One value for each column, 1 to 8.
template <class T>
using Columns = std::array<T, pMaxCol + 1>;

// Some of the board's cells. Visited by ascending key.
class CellSet
{
public:
	class Iterator
	{
	public:
		explicit Iterator(std::uint64_t rest) : rest_(rest) {}
		Cell operator*() const { return all_cells[std::countr_zero(rest_)]; }
		Iterator& operator++()
		{
			rest_ &= rest_ - 1;
			return *this;
		}
		bool operator==(const Iterator&) const = default;

	private:
		std::uint64_t rest_;
	};

	CellSet() = default;
	CellSet(std::initializer_list<Cell> cells)
	{
		for (const Cell cell : cells)
			add(cell);
	}

	void add(Cell cell) { cells_ |= bit(cell); }
	void add(CellSet others) { cells_ |= others.cells_; }
	void remove(Cell cell) { cells_ &= ~bit(cell); }
	bool has(Cell cell) const { return cells_ & bit(cell); }
	int count() const { return std::popcount(cells_); }
	bool empty() const { return !cells_; }
	Iterator begin() const { return Iterator(cells_); }
	Iterator end() const { return Iterator(0); }
	Cell nth(int n) const // counted from 0
	{
		Iterator cell = begin();
		while (n-- > 0)
			++cell;
		return *cell;
	}
	bool operator==(const CellSet&) const = default;

private:
	static std::uint64_t bit(Cell cell)
	{
		return cell.isOnBoard() ? std::uint64_t{1} << ((cell.row - 1) * pMaxCol + cell.col - 1) : 0;
	}

	std::uint64_t cells_ = 0;
};

// A value for a few cells. Visited by ascending key.
template <class T>
class CellMap
{
public:
	T* find(int key)
	{
		const auto place = lowerBound(key);
		return place != entries_.end() && place->first == key ? &place->second : nullptr;
	}
	const T* find(int key) const { return const_cast<CellMap*>(this)->find(key); }
	bool has(int key) const { return find(key) != nullptr; }

	T& set(int key, T value)
	{
		entries_.reserve(4); // most matches have three cells or four
		auto place = lowerBound(key);
		if (place != entries_.end() && place->first == key)
			place->second = std::move(value);
		else
			place = entries_.insert(place, {key, std::move(value)});
		return place->second;
	}

	void erase(int key)
	{
		if (const auto place = lowerBound(key); place != entries_.end() && place->first == key)
			entries_.erase(place);
	}

	int count() const { return static_cast<int>(entries_.size()); }
	bool empty() const { return entries_.empty(); }
	void clear() { entries_.clear(); }
	auto begin() { return entries_.begin(); }
	auto end() { return entries_.end(); }
	auto begin() const { return entries_.begin(); }
	auto end() const { return entries_.end(); }

private:
	auto lowerBound(int key)
	{
		return std::lower_bound(entries_.begin(), entries_.end(), key,
			[](const auto& entry, int wanted) { return entry.first < wanted; });
	}

	std::vector<std::pair<int, T>> entries_;
};

enum Direction
{
	direction_none = 0,
	direction_up = 1,
	direction_down = 2,
	direction_left = 3,
	direction_right = 4,
};

// From the first cell towards the second; none unless they share a row or a column.
constexpr Direction getDirection(int row1, int col1, int row2, int col2)
{
	if (row1 == row2 && col1 != col2)
		return col1 < col2 ? direction_right : direction_left;
	if (col1 == col2 && row1 != row2)
		return row1 < row2 ? direction_up : direction_down;
	return direction_none;
}
