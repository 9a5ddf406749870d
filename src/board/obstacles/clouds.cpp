#include "board/obstacles/clouds.h"

#include "board/obstacles/settings.h"

void readCloud(const Field& field, LayerInfo& info)
{
	info.subType = field["subType"].between(pTYPE_Element_Cloud_cloud1, pTYPE_Element_Cloud_Monster);
}

namespace
{
constexpr LayerKinds make_a_piece{pTYPE_Element_Crystal, pBuffer_TYPE_Freeze, pTYPE_JUMP_MONSTER,
	pTYPE_JUMP_MONSTER2, pTYPE_Element_TempItem, pTYPE_Element_DISGUISE, pTYPE_Element_Ball_Step,
	pTYPE_Element_Shell};

CloudsSettings::Entry readEntry(const Field& field)
{
	CloudsSettings::Entry entry;
	for (const Field& part : field.list())
	{
		StartLayer layer = readLayer(part);
		if (!part.isRecord() || !make_a_piece.has(layer.type))
		{
			entry.layers.push_back(std::move(layer));
			continue;
		}
		entry.piece = layer.type;
		if (entry.piece == pTYPE_Element_TempItem)
			entry.item = readTempItem(part);
		if (entry.piece == pTYPE_Element_Ball_Step)
			entry.ball = {part["step"].atLeast(1), part["awards"].atLeast(1)};
	}
	return entry;
}
}

CloudsSettings readClouds(const Field& field)
{
	CloudsSettings clouds;
	clouds.cloundMaxRow = field["cloundMaxRow"].atLeast(pMaxRow);
	clouds.blood = field["blood"].atLeast(1);
	for (int col = 1; col <= pMaxCol; ++col)
		for (const Field& entry : field[std::to_string(col).c_str()].list())
			clouds.columns[col].push_back(readEntry(entry));
	for (const Field& zone : field["validRects"].list())
		clouds.validRects.push_back(
			{zone["minRow"].between(1, clouds.cloundMaxRow), zone["maxRow"].between(1, clouds.cloundMaxRow),
				zone["minCol"].between(1, pMaxCol), zone["maxCol"].between(1, pMaxCol)});
	return clouds;
}
