#include "rules/shop/items.h"

#include "rules/table_file.h"

const ItemInfo* itemInfo(std::int64_t item)
{
	static const Table<ItemInfo> items = []
	{
		auto rows = makeTable<ItemInfo>("items", "id",
			[](const TableRow& row)
			{
				return ItemInfo{.Icon = row.value("icon", ""),
					.UseNumber = row.value("useNumber", 0),
					.FirstLevel = row.value("firstLevel", 0)};
			});
		for (const TableRow& row : readTable("items", "texts"))
			if (const auto found = rows.find(row.value("id", 0)); found != rows.end())
			{
				found->second.Name = row.value("name", "");
				found->second.Note = row.value("note", "");
			}
		return rows;
	}();
	const ItemInfo* info = rowOf(items, item);
	return info ? info : rowOf(items, item - one_level_copy);
}
