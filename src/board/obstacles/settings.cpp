#include "board/obstacles/settings.h"

#include "board/layer_kinds.h"
#include "board/obstacles/clouds.h"
#include "board/obstacles/colour_door.h"
#include "board/obstacles/creatures.h"
#include "board/obstacles/moving_road.h"
#include "board/obstacles/rabbit.h"
#include "board/obstacles/road_monsters.h"
#include "board/obstacles/snowman.h"
#include "board/obstacles/star_war_monster.h"
#include "board/obstacles/storm.h"
#include "board/obstacles/turbo.h"
#include "rules/shop/items.h"

namespace
{
bool isLayer(int code)
{
	const LayerKind* kind = layerKind(code);
	return kind && !(kind->traits & layer_trait::comes_with_mode);
}

template <class Settings>
void readMode(std::shared_ptr<const Settings>& mode, const Field& field, Settings (*read)(const Field&))
{
	if (!field.isEmpty())
		mode = std::make_shared<const Settings>(read(field));
}
}

StartLayer readLayer(const Field& entry)
{
	const int code = entry.isRecord() ? entry["type"].whole() : entry.whole();
	if (!isLayer(code))
		entry.refuse("there is no layer " + std::to_string(code));
	return {code, readCreature(code, entry)};
}

int readSpreadLayer(const Field& code)
{
	return code.oneOf({pTYPE_Element_Barrier, pTYPE_Element_Reclaim, pBuffer_TYPE_Frost, pBuffer_TYPE_Freeze,
		pBuffer_TYPE_IceCube, pTYPE_JUMP_MONSTER, pTYPE_Element_Poison, pTYPE_JUMP_MONSTER2});
}

void readObstacleModes(const Field& root, MapRecord& level)
{
	checkColourDoors(root["pBuffData"], level);
	readMode(level.randomStorm, root["randomStorm"], readStorm);
	readMode(level.randomPutIn, root["randomPutIn"], readPutIn);
	readMode(level.cloundsBuffer, root["cloundsBuffer"], readClouds);
	readMode(level.roadInfo, root["roadInfo"], readRoad);
	if (level.roadInfo)
		checkRoadAvoidsPortals(root["roadInfo"], level);
	readMode(level.MovingRoad, root["MovingRoad"], readMovingRoads);
	if (!root["monsterInfo"].isEmpty())
		level.monsterInfo = std::make_shared<const StarWarSettings>(readStarWar(root));
	checkTurbos(root["pBuffData"], level);
	if (level.isCloudLevel() && (level.monsterInfo || level.roadInfo))
		root["cloundsBuffer"].refuse("river monsters and roads cannot rise with the clouds");
	checkRabbits(root, level);
	checkSnowmen(root["pBuffData"], level);
	checkMovingRoads(root["MovingRoad"], level);
}

TempItem readTempItem(const Field& field)
{
	return {field["value"].between(1, pNormalMax_ICON), field["itemID"].between(more_time_item, ENERGY_ITEM)};
}
