// The board's vocabulary: codes of pieces, cells, obstacle layers and monsters, and the numbers that rules
// compare. Level files, stored results and servers know these numbers, so none ever changes its value. Some
// meet on purpose: 44 is frost as a layer and a disguise in cloud levels.
#pragma once

#include "rules/define.h"

// --- Pieces: what the matrix holds. A special piece is its colour plus a base; its colour is code % 10.
constexpr int pTYPE_NONE = 0;
constexpr int pTYPE_PhyAttack = 1;
constexpr int pTYPE_MagAttack = 2;
constexpr int pTYPE_ManaStone = 3;
constexpr int pTYPE_BombStar = 4;
constexpr int pTYPE_BloodBottle = 5;
constexpr int pTYPE_GreenBottle = 6;
constexpr int pTYPE_Element_Combinant = 7;
constexpr int pTYPE_Element_Combinant2 = 8;
constexpr int pNormalMax_ICON = 6; // the highest ordinary colour
constexpr int pMAX_ICON = 8;       // the highest plain piece

constexpr int TYPE_NONE = 0;
constexpr int TYPE_ELEMINATE_3 = 0;
constexpr int TYPE_ELEMINATE_4_ROW = 10; // a row stripe: clears its row
constexpr int TYPE_ELEMINATE_4_COL = 20; // a column stripe: clears its column
constexpr int TYPE_ELEMINATE_BEND = 30;  // a wrapped piece: clears the cells around it
constexpr int TYPE_ELEMINATE_5 = 40;     // the colour bomb, which has no colour

// --- Cells without room for a piece, and fixed fences. They are layers too.
constexpr int pTYPE_WALL = -1;
constexpr int pTYPE_HELL = -2; // cut off at the top of a column: pieces enter below it
constexpr int pTYPE_FENSE = -3;
constexpr int pTYPE_Mark = -4;
constexpr int pTYPE_FENSE_DOWN = -5;
constexpr int pTYPE_FENSE_Left = -6;
constexpr int pTYPE_HOLL = -7;

// --- Obstacle layers and covers.
constexpr int pTYPE_Element_Barrier = 41;
constexpr int pTYPE_Element_Reclaim = 42;
constexpr int pTYPE_Element_TempItem = 43;
constexpr int pTYPE_Element_DISGUISE = 44;
constexpr int pBuffer_TYPE_Frost = 44;
constexpr int pBuffer_TYPE_Freeze = 45;
constexpr int pBuffer_TYPE_IceCube = 46;
constexpr int pTYPE_JUMP_MONSTER = 47;
constexpr int pTYPE_Element_Barrier_DOWN = 48; // a fence below the cell that can be broken
constexpr int pTYPE_Element_Barrie_Left = 49;  // ... left of the cell
constexpr int pTYPE_Element_Ball_Step = 50;
constexpr int pTYPE_Element_Bomb_Barrier = 51;
constexpr int pTYPE_Element_Poison = 52;
constexpr int pTYPE_Element_Shell = 53;
constexpr int pTYPE_Element_Crystal = 54;
constexpr int pTYPE_Element_PosionFrog = 55;
constexpr int pTYPE_JUMP_MONSTER2 = 56;
constexpr int pTYPE_Element_Shell2 = 57; // the flower
constexpr int pTYPE_Element_Clouds = 58;
constexpr int pTYPE_Element_ReScure = 59;
constexpr int pTYPE_Element_IceStorm = 60;
constexpr int pTYPE_Element_FlipDoor = 61;
constexpr int pTYPE_Element_UFO = 62;
constexpr int pTYPE_Element_SnowMan = 63;
constexpr int pTYPE_JUMP_MONSTER3 = 64; // the swallow monster
constexpr int pTYPE_Element_Light = 65;
constexpr int pTYPE_Element_Turbo = 66;
constexpr int pTYPE_Element_Rabbit = 67;
constexpr int pTYPE_Element_ColorDoor = 68;
constexpr int pBuffer_TYPE_Toy1 = 69;
constexpr int pTYPE_Locked_Door = 70;
constexpr int pTYPE_WindBag = 71;

// What a cloud holds: the `subType` of a cloud layer.
constexpr int pTYPE_Element_Cloud_cloud1 = 1;
constexpr int pTYPE_Element_Cloud_cloud2 = 2;
constexpr int pTYPE_Element_Cloud_Stone1 = 3;
constexpr int pTYPE_Element_Cloud_Stone2 = 4;
constexpr int pTYPE_Element_Cloud_Monster = 5;

// --- Monsters and the road.
constexpr int pType_StarWarMonster = 100;
constexpr int pType_Monster_IceCube = 101; // the first of the seven parts that a star-war monster can have
constexpr int pType_Monster_Freeze = 102;
constexpr int pType_Monster_Poison = 103;
constexpr int pType_Monster_Jump = 104;
constexpr int pType_Monster_Crystal = 105;
constexpr int pType_Monster_Barrier = 106;
constexpr int pType_Monster_Swallow = 107; // ... the last
constexpr int pType_Barrier_CNFill = 108;  // a road cell, and the monster piece that walks there
constexpr int pType_Barrier_RewardCoin = 109;
constexpr int pType_eggBarrier = 110;

constexpr bool isMonsterPart(int code)
{
	return code >= pType_Monster_IceCube && code <= pType_Monster_Swallow;
}

// --- Goal modes, kinds of level, and goals that are deeds instead of pieces.
constexpr int PVEPlayModelScore = 1;
constexpr int PVEPlayModelToy = 3;
constexpr int PVEPlayModelLight = 4;
constexpr int PVEPlayModelElimi = 5;
constexpr int pGAMETYPE_STEP = 1;
constexpr int pGAMETYPE_TIME = 2;
constexpr int pTYPE_EOEliminatType_4 = 31;        // stripes fired
constexpr int pTYPE_EOEliminatType_5 = 32;        // colour bombs fired
constexpr int pTYPE_EOEliminatType_4_USEROW = 33; // wrapped pieces fired
constexpr int pTYPE_EOEliminatType4T4 = 34;
constexpr int pTYPE_EOEliminatType4TL = 35;
constexpr int pTYPE_EOEliminatTypeLTL = 36;
constexpr int pTYPE_EOEliminatType4T5 = 37;
constexpr int pTYPE_EOEliminatTypeLT5 = 38;
constexpr int pTYPE_EOEliminatType5T5 = 39;

// --- How far an attempt has come (`PGameData.gameState`).
constexpr int PGameStateTypeGameNone = 0;
constexpr int PGameStateTypeGameStart = 1;
constexpr int PGameStateTypeGamePlaying = 2;
constexpr int PGameStateTypePrepareEnd = 3;
constexpr int PGameStateTypeGameEnd = 4;

// --- Boosters: the item id modulo 100.
constexpr int first_booster_item = 110000000;
constexpr int pItemTypeFunnel = 1;
constexpr int pItemTypeFresh = 2;
constexpr int pItemTypeHammer = 3;
constexpr int pItemTypeBack = 4;
constexpr int pItemTypeMagic = 5;
constexpr int pItemTypeForeceChange = 6;
constexpr int pItemTypeAddStep = 7;
constexpr int pItemTypeAddPower1 = 8;
constexpr int pItemTypeAddPower2 = 8;
constexpr int pItemTypeAddPower3 = 8;
constexpr int pItemTypePowerMagic = 11;

// --- What waits in a cell's queue.
constexpr int ANITYPE_CHANGE = 1;
constexpr int ANITYPE_DOWNMOVING = 2;
constexpr int ANITYPE_DESTROYELEIMINATE = 3;
constexpr int ANITYPE_TOYDOWNMOVING = 4;
constexpr int ANITYPE_STEPAWARDS = 5;

// --- What a match does to a cell. Rules compare these: whatever makes a piece is above ELIMINATE.
constexpr int PVEANIMATE_NONE = 0;      // only the cell's layers are hit
constexpr int PVEANIMATE_ELIMINATE = 1; // the piece is cleared
constexpr int PVEANIMATE_GENERATE_4ROW = 2;
constexpr int PVEANIMATE_GENERATE_4COL = 3;
constexpr int PVEANIMATE_GENERATE_4_STRENGH = 4;
constexpr int PVEANIMATE_GENERATE_SUPER = 5;
constexpr int PVEANIMATE_GENERATE_COMBINANT = 6;

constexpr int pDestoryTypeElement = 1;
constexpr int pDestoryTypeBarrier = 2;

// --- Shapes of a match. The higher shape wins a cell that two matches want.
constexpr int EOEliminatType_1 = 0; // one cell
constexpr int EOEliminatType_3 = 1;
constexpr int EOEliminatType_4_ROW = 2;
constexpr int EOEliminatType_4 = 2;
constexpr int EOEliminatType_4_COL = 3;
constexpr int EOEliminatType_4_BEND = 4; // an L or a T
constexpr int EOEliminatType_5 = 5;
constexpr int EOEliminatType_4_USEROW = 6; // a special piece fires: row stripe, ...
constexpr int EOEliminatType_4_USECOL = 7;
constexpr int EOEliminatType_4_USEBEND = 8;
constexpr int EOEliminatType_5_SUPER = 9;
constexpr int EOEliminatType4T4 = 12; // two special pieces are swapped: stripe and stripe, ...
constexpr int EOEliminatType4TL = 13;
constexpr int EOEliminatTypeLTL = 14;
constexpr int EOEliminatType4T5 = 15;
constexpr int EOEliminatTypeLT5 = 16;
constexpr int EOEliminatType5T5 = 17;

// --- How a level presents its firing pieces: one by one, or all planned first.
constexpr int ElimCalculateDefalut = 0;
constexpr int ElimCalculateType1 = 1;
constexpr int ElimCalculateType2 = 2;

// --- Tips.
constexpr int PVE_TIP_LAST5 = 1;
constexpr int PVE_TIP_SHOWNICE = 2;
constexpr int PVE_TIP_RESET = 3;
constexpr int PVE_TIP_FAIL = 4;
constexpr int PVE_TIP_ENJOYTIME = 5;
constexpr int PVE_TIP_TIMEENED = 6;
constexpr int PVE_TIP_LAST4 = 7;
constexpr int PVE_TIP_ADDSTEP = 9;
constexpr int PVE_TIP_WIN = 10;

// --- Questions about a piece's code.
constexpr bool isAnimal(int code) // of one of the six colours, and no special piece
{
	return code >= 1 && code <= pNormalMax_ICON;
}

constexpr bool CheckIs3Elements(int code)
{
	return code > 0 && code <= pMAX_ICON;
}

constexpr bool CheckIs4RowUse(int code)
{
	return code > TYPE_ELEMINATE_4_ROW && code <= TYPE_ELEMINATE_4_ROW + pMAX_ICON;
}

constexpr bool CheckIs4ColUse(int code)
{
	return code > TYPE_ELEMINATE_4_COL && code <= TYPE_ELEMINATE_4_COL + pMAX_ICON;
}

constexpr bool CheckIsStripe(int code)
{
	return CheckIs4RowUse(code) || CheckIs4ColUse(code);
}

constexpr bool CheckIsBendUse(int code)
{
	return code > TYPE_ELEMINATE_BEND && code <= TYPE_ELEMINATE_BEND + pMAX_ICON;
}

constexpr bool CheckIsSuperUse(int code)
{
	return code == TYPE_ELEMINATE_5;
}

constexpr bool CheckIsSpecial(int code)
{
	return CheckIsStripe(code) || CheckIsBendUse(code) || CheckIsSuperUse(code);
}

constexpr bool CheckIsCrystal(int code)
{
	return code == pTYPE_Element_Crystal;
}

constexpr bool checkIsCombinant(int code)
{
	return code == pTYPE_Element_Combinant;
}

constexpr bool checkIsCombinant2(int code)
{
	return code == pTYPE_Element_Combinant2;
}

constexpr bool CheckIsToy(int code)
{
	return code == pBuffer_TYPE_Toy1 || code == pTYPE_Element_UFO;
}

constexpr int colourOf(int code)
{
	return code % 10;
}

// Whether `other` joins a run of `code`'s colour.
constexpr bool simpleCheckValueEqual(int other, int code)
{
	return colourOf(code) == colourOf(other) && other != TYPE_ELEMINATE_5;
}

// The stricter test of the search for moves.
constexpr bool simpleFindCheckValueEqual(int code, int other)
{
	return colourOf(other) == colourOf(code) && code > 0 && code < TYPE_ELEMINATE_5 &&
		other < TYPE_ELEMINATE_5;
}
