#include "board/obstacles/rabbit.h"

void readRabbit(const Field& field, LayerInfo& info)
{
	info.isMust = field["isMust"].truth(false);
}

PutInSettings readPutIn(const Field& field)
{
	const Field first = field.list().front();
	PutInSettings put_in;
	for (const Field& hole : first["position"].list())
		put_in.position.push_back(hole.cell());
	put_in.step = first["step"].atLeast(1);
	put_in.count = first["count"].atLeast(1);
	for (const auto& [col, row] : first["colMaxRow"].byColumn())
		put_in.colMaxRow[col] = row.between(1, pMaxRow);
	return put_in;
}
