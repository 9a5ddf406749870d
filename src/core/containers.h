// Three small containers that the board's rules are written in: a queue, a counted map, and the path that a
// piece takes over the board.
#pragma once

#include "core/log.h"

#include <cstddef>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// First in, first out. Iterating visits the items from the oldest to the newest. Each item keeps its
// position: the first one ever pushed has -1, the next one -2.
template <class T>
class Queue
{
public:
	void pushQueue(T item) { items_.push_back(std::move(item)); }

	std::optional<T> popQueue()
	{
		if (!count())
			return std::nullopt;
		std::optional<T> item = std::move(items_[oldest_++]);
		--last_;
		if (oldest_ == items_.size())
		{
			items_.clear();
			oldest_ = 0;
		}
		return item;
	}

	// The oldest item, which stays; none when the queue is empty.
	T* topQueue() { return count() ? &items_[oldest_] : nullptr; }
	const T* topQueue() const { return count() ? &items_[oldest_] : nullptr; }

	int count() const { return static_cast<int>(items_.size() - oldest_); }
	bool empty() const { return !count(); }
	void clear() // keeps its memory: a queue that is filled anew at each move asks for none
	{
		items_.clear();
		oldest_ = 0;
		last_ = -1;
	}

	int first() const { return last_ - count() + 1; } // the newest item's position
	int last() const { return last_; }                // the oldest one's
	std::map<int, T> allItems() const                 // by position
	{
		std::map<int, T> items;
		int position = last_;
		for (const T& item : *this)
			items.emplace(position--, item);
		return items;
	}

	auto begin() { return items_.begin() + static_cast<std::ptrdiff_t>(oldest_); }
	auto end() { return items_.end(); }
	auto begin() const { return items_.begin() + static_cast<std::ptrdiff_t>(oldest_); }
	auto end() const { return items_.end(); }

private:
	std::vector<T> items_;
	std::size_t oldest_ = 0;
	int last_ = -1;
};

// A map that knows its size. Entries are visited in ascending key order,
// so that a seed replays the same game.
template <class Key, class T>
class Map
{
public:
	void Insert(const Key& key, T value) { map_.insert_or_assign(key, std::move(value)); }
	int Count() const { return static_cast<int>(map_.size()); }
	void Clear() { map_.clear(); }

	void ForEach(const std::function<void(const Key&, const T&)>& visit) const
	{
		for (const auto& [key, value] : map_)
			visit(key, value);
	}

	// --- Currently unused: kept as part of the interface.
	std::optional<std::pair<Key, T>> GetFirst() const
	{
		if (map_.empty())
			return std::nullopt;
		return std::pair<Key, T>(*map_.begin());
	}

	void ForOneEach(const std::function<void(const Key&, const T&)>& visit) const
	{
		if (!map_.empty())
			visit(map_.begin()->first, map_.begin()->second);
	}

private:
	std::map<Key, T> map_;
};

// The cells that something moves over. Steps are counted from 1. `currentIndex` is the last step of a path
// that was built with `addStep`, and a moving cursor in one that was built with `addObject`.
class MovePath
{
public:
	struct Step
	{
		int row = 0;
		int col = 0;
		bool portal = false;

		int key() const { return row * 10 + col; }
	};

	std::vector<Step> points;
	int count = 0;
	int currentIndex = 0;
	bool isCreate = false;     // the path begins where a new piece enters the board
	bool IsUseSection = false; // ... and that place is inside a column, not above it

	void Clear() { *this = {}; }

	void addObject(Step step)
	{
		points.push_back(step);
		++count;
		currentIndex = 1;
	}

	// A cell that is on the path already is not added again.
	void addStep(Step step)
	{
		for (const Step& known : points)
			if (known.row == step.row && known.col == step.col)
				return dlog("this cell is on the path already:", step.row, step.col);
		if (points.empty())
			points.reserve(usual_steps);
		points.push_back(step);
		++currentIndex;
	}

	// The path must hold a step.
	const Step& getLastOne() const { return points[currentIndex - 1]; }
	const Step& getRolColAt(int index) const { return points[index - 1]; }

	void Append(const MovePath& other, int from = 1)
	{
		for (int i = from; i <= other.currentIndex; ++i)
			addStep({other.points[i - 1].row, other.points[i - 1].col});
		isCreate = isCreate || other.isCreate;
		IsUseSection = IsUseSection || other.IsUseSection;
	}

	// --- Currently unused: kept as part of the interface.
	const Step* pointAt(int index) const
	{
		return index >= 1 && index <= static_cast<int>(points.size()) ? &points[index - 1] : nullptr;
	}

	void printPath() const
	{
		std::string line;
		for (int i = currentIndex; i >= 1; --i)
			line +=
				joinedText(line.empty() ? "" : "-->", "(", points[i - 1].row, ",", points[i - 1].col, ")");
		dlog(line);
	}

private:
	static constexpr std::size_t usual_steps = 10; // a fall through a whole column
};
