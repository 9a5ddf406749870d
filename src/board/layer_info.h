// What a layer keeps beyond its place: the settings and the state of its kind. Each kind declares a record for
// that in its header in `obstacles/`, and finds it here: `layer.info.of<Cage>()`.
#pragma once

#include <any>
#include <type_traits>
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

	// A layer without this record (put by its code alone, say) has the record's defaults.
	template <class Record>
	Record& of()
	{
		Record* record = std::any_cast<Record>(&record_);
		return record ? *record : record_.emplace<Record>();
	}
	template <class Record>
	const Record& of() const
	{
		static const Record defaults;
		const Record* record = std::any_cast<Record>(&record_);
		return record ? *record : defaults;
	}

private:
	std::any record_;
};
