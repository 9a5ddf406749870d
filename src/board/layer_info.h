// What a layer keeps beyond its place: the settings and the state of its kind. Each kind declares a record for
// that in its header in `obstacles/`, and finds it here: `layer.info.of<Cage>()`.
#pragma once

#include "core/log.h"

#include <any>
#include <type_traits>
#include <typeinfo>
#include <utility>

class LayerInfo
{
public:
	LayerInfo() = default;
	template <class Record>
		requires std::is_aggregate_v<Record>
	LayerInfo(Record record) : record_(std::move(record))
	{
	}

	bool isEmpty() const { return !record_.has_value(); }

	// Asked for the record of another kind, it gives that one's defaults, and the record that is there stays.
	template <class Record>
	Record& of()
	{
		Record* record = std::any_cast<Record>(&record_);
		return record ? *record : missing<Record>();
	}
	template <class Record>
	const Record& of() const
	{
		const Record* record = std::any_cast<Record>(&record_);
		return record ? *record : missing<Record>();
	}

private:
	template <class Record>
	static Record& missing()
	{
		logMissing("obstacle's record", typeid(Record).name());
		static Record defaults;
		return defaults = {};
	}

	std::any record_;
};
