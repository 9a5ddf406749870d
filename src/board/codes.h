// The board's vocabulary: codes of pieces, cells, obstacle layers and monsters, and the numbers that rules
// compare. Level files, stored results and servers know these numbers, so none ever changes its value. Some
// meet on purpose: 44 is frost as a layer and a disguise in cloud levels. The names are older than the
// pictures, so each says what the player sees. What a kind of layer does stands in `layer_kinds.h`.
#pragma once

#include "rules/define.h"

// --- Pieces: what the matrix holds. A special piece is its colour plus a base; its colour is code % 10.
constexpr int pTYPE_NONE = 0; // an empty cell; as a layer, a cell that stays empty until the way to it opens
constexpr int pTYPE_PhyAttack = 1;          // the blue elephant
constexpr int pTYPE_MagAttack = 2;          // the orange tiger
constexpr int pTYPE_ManaStone = 3;          // the yellow hornbill
constexpr int pTYPE_BombStar = 4;           // the green turtle
constexpr int pTYPE_BloodBottle = 5;        // the white cat
constexpr int pTYPE_GreenBottle = 6;        // the violet gibbon
constexpr int pTYPE_Element_Combinant = 7;  // a lotus bud: three in a line make a pod
constexpr int pTYPE_Element_Combinant2 = 8; // a lotus pod
constexpr int pNormalMax_ICON = 6;          // the last animal
constexpr int pMAX_ICON = 8;                // the last plain piece: animals, bud and pod

constexpr int TYPE_NONE = 0;             // no base: no piece
constexpr int TYPE_ELEMINATE_3 = 0;      // no base: a plain piece
constexpr int TYPE_ELEMINATE_4_ROW = 10; // a row stripe: clears its row
constexpr int TYPE_ELEMINATE_4_COL = 20; // a column stripe: clears its column
constexpr int TYPE_ELEMINATE_BEND = 30;  // a wrapped piece, an animal in a wreath: clears the cells around it
constexpr int TYPE_ELEMINATE_5 = 40;     // the colour bomb, a rainbow lotus: takes all animals of one kind

// --- Cells without room for a piece, and fixed fences. They are layers too.
constexpr int pTYPE_WALL = -1;       // water outside the board's rim: nothing falls through it
constexpr int pTYPE_HELL = -2;       // the same at the top of a column, where new pieces enter below it
constexpr int pTYPE_FENSE = -3;      // not seen, and does nothing
constexpr int pTYPE_Mark = -4;       // not seen, and does nothing
constexpr int pTYPE_FENSE_DOWN = -5; // a fence below the cell that nothing breaks
constexpr int pTYPE_FENSE_Left = -6; // a fence left of the cell that nothing breaks
constexpr int pTYPE_HOLL = -7;       // a hole in the board: nothing falls through it

// --- Obstacle layers and covers.
constexpr int pTYPE_Element_Barrier = 41;      // a crate: breaks with the third hit
constexpr int pTYPE_Element_Reclaim = 42;      // mud under a piece, up to five deep
constexpr int pTYPE_Element_TempItem = 43;     // an animal that holds a booster
constexpr int pTYPE_Element_DISGUISE = 44;     // a masked animal: changes its kind with every move
constexpr int pBuffer_TYPE_Frost = 44;         // frost on a piece, which can still be moved
constexpr int pBuffer_TYPE_Freeze = 45;        // a frozen piece: it matches, but cannot be moved
constexpr int pBuffer_TYPE_IceCube = 46;       // a block of ice, up to five thick
constexpr int pTYPE_JUMP_MONSTER = 47;         // a jumper: sits on a piece and hops to the next
constexpr int pTYPE_Element_Barrier_DOWN = 48; // a bamboo fence below the cell: matches across it break it
constexpr int pTYPE_Element_Barrie_Left = 49;  // the same fence left of the cell
constexpr int pTYPE_Element_Ball_Step = 50;    // a step ball: an animal in a bubble that gives moves
constexpr int pTYPE_Element_Bomb_Barrier = 51; // an animal with a bomb that counts down
constexpr int pTYPE_Element_Poison = 52;       // poison: creeps over the pieces beside it
constexpr int pTYPE_Element_Shell = 53;        // an animal in a shell that opens and shuts
constexpr int pTYPE_Element_Crystal = 54;      // a crystal: falls like a piece and stops beams
constexpr int pTYPE_Element_PosionFrog = 55;   // a frog: eats pieces and leaves poison
constexpr int pTYPE_JUMP_MONSTER2 = 56;        // a splitting jumper: a special piece makes two jumpers of it
constexpr int pTYPE_Element_Shell2 = 57;       // a flower that eats special pieces
constexpr int pTYPE_Element_Clouds = 58;       // a cloud on the tall board of the star battle
constexpr int pTYPE_Element_ReScure = 59;      // a cage: three hits let its animals out
constexpr int pTYPE_Element_IceStorm = 60;     // an ice storm: bursts and covers the cells around it
constexpr int pTYPE_Element_FlipDoor = 61;     // a door that opens or shuts with every third move
constexpr int pTYPE_Element_UFO = 62;          // a sky lantern: rises, and must be brought down
constexpr int pTYPE_Element_SnowMan = 63;      // a quarter of a snowman
constexpr int pTYPE_JUMP_MONSTER3 = 64;        // a swallow monster: eats a piece with every move
constexpr int pTYPE_Element_Light = 65;        // a cell of the dragon boat's channel, which a match lights
constexpr int pTYPE_Element_Turbo = 66;        // the dragon boat
constexpr int pTYPE_Element_Rabbit = 67;       // a rabbit: hops towards the top
constexpr int pTYPE_Element_ColorDoor = 68;    // a door that takes the animals of the colour that it shows
constexpr int pBuffer_TYPE_Toy1 = 69; // a krathong, "toy" in the code: must be brought down to an exit
constexpr int pTYPE_Locked_Door = 70; // a door that throws a chain, or a lock of that chain
constexpr int pTYPE_WindBag = 71;     // a wind bag: fills with hits, then blows obstacles away

// What a cloud holds: the `subType` of a cloud layer.
constexpr int pTYPE_Element_Cloud_cloud1 = 1;  // a thin cloud
constexpr int pTYPE_Element_Cloud_cloud2 = 2;  // a thick cloud: bears two hits
constexpr int pTYPE_Element_Cloud_Stone1 = 3;  // a cloud with a star
constexpr int pTYPE_Element_Cloud_Stone2 = 4;  // a cloud with two stars
constexpr int pTYPE_Element_Cloud_Monster = 5; // a cloud out of which a boss will fly

// --- Monsters and the road.
constexpr int pType_StarWarMonster = 100;     // as a goal: the blood of river monsters, or the road's boss
constexpr int pType_Monster_IceCube = 101;    // a quarter of a river monster: the crab, which throws ice
constexpr int pType_Monster_Freeze = 102;     // ... the puffer, which freezes pieces
constexpr int pType_Monster_Poison = 103;     // ... the cobra, which spits poison
constexpr int pType_Monster_Jump = 104;       // ... the toad, which sends out jumpers
constexpr int pType_Monster_Crystal = 105;    // ... the octopus, which turns pieces to crystal
constexpr int pType_Monster_Barrier = 106;    // ... the buffalo, which puts up fences
constexpr int pType_Monster_Swallow = 107;    // ... the catfish, which swallows pieces
constexpr int pType_Barrier_CNFill = 108;     // a road cell, the monster on it; as a goal, its coins
constexpr int pType_Barrier_RewardCoin = 109; // a coin monster: walks the road during the free moves
constexpr int pType_eggBarrier = 110;         // never seen: an egg is an animal with `eggFlag`

constexpr bool isMonsterPart(int code)
{
	return code >= pType_Monster_IceCube && code <= pType_Monster_Swallow;
}

// --- Goal modes, kinds of level, and goals that are deeds instead of pieces.
constexpr int PVEPlayModelScore = 1;              // reach a score
constexpr int PVEPlayModelToy = 3;                // bring krathongs or sky lanterns down
constexpr int PVEPlayModelLight = 4;              // collect, as in the next mode
constexpr int PVEPlayModelElimi = 5;              // collect what the goal plate shows
constexpr int pGAMETYPE_STEP = 1;                 // the counter shows moves
constexpr int pGAMETYPE_TIME = 2;                 // the counter shows seconds
constexpr int pTYPE_EOEliminatType_4 = 31;        // stripes fired
constexpr int pTYPE_EOEliminatType_5 = 32;        // colour bombs fired; nothing counts it
constexpr int pTYPE_EOEliminatType_4_USEROW = 33; // wrapped pieces fired
constexpr int pTYPE_EOEliminatType4T4 = 34;       // stripe with stripe; nothing counts it
constexpr int pTYPE_EOEliminatType4TL = 35;       // cells cleared by stripe with wrapped piece
constexpr int pTYPE_EOEliminatTypeLTL = 36;       // two wrapped pieces; nothing counts it
constexpr int pTYPE_EOEliminatType4T5 = 37;       // cells taken by stripe with colour bomb
constexpr int pTYPE_EOEliminatTypeLT5 = 38;       // wrapped piece with colour bomb; nothing counts it
constexpr int pTYPE_EOEliminatType5T5 = 39;       // two colour bombs; nothing counts it

// --- How far an attempt has come (`PGameData.gameState`).
constexpr int PGameStateTypeGameNone = 0;    // the level opens and shows its goals, or has been left
constexpr int PGameStateTypeGameStart = 1;   // "ready, go" before the clock runs
constexpr int PGameStateTypeGamePlaying = 2; // the player moves
constexpr int PGameStateTypePrepareEnd = 3;  // the goal is met: bonus time
constexpr int PGameStateTypeGameEnd = 4;     // never entered: `gameEnd` tells the end

// --- Boosters: the item id modulo 100.
constexpr int first_booster_item = 110000000; // a booster's item id is this plus its kind
constexpr int pItemTypeFunnel = 1;            // more time
constexpr int pItemTypeFresh = 2;             // the reshuffle
constexpr int pItemTypeHammer = 3;            // the hammer: strikes one cell
constexpr int pItemTypeBack = 4;              // undo; no level offers it
constexpr int pItemTypeMagic = 5;             // the wand: makes a stripe of an animal
constexpr int pItemTypeForeceChange = 6;      // the free swap: needs no match
constexpr int pItemTypeAddStep = 7;           // five more moves
constexpr int pItemTypeAddPower1 = 8;         // energy, in three sizes; none is used on the board
constexpr int pItemTypeAddPower2 = 8;         // the same
constexpr int pItemTypeAddPower3 = 8;         // the same
constexpr int pItemTypePowerMagic = 11;       // power magic: nine animals become stripes and fire

// --- What waits in a cell's queue.
constexpr int ANITYPE_CHANGE = 1;            // two pieces change places
constexpr int ANITYPE_DOWNMOVING = 2;        // a piece falls
constexpr int ANITYPE_DESTROYELEIMINATE = 3; // a piece bursts
constexpr int ANITYPE_TOYDOWNMOVING = 4;     // a krathong drops out of the board
constexpr int ANITYPE_STEPAWARDS = 5;        // a leftover move flies to a piece

// --- What a match does to a cell. Rules compare these: whatever makes a piece is above ELIMINATE.
constexpr int PVEANIMATE_NONE = 0;               // only the cell's layers are hit
constexpr int PVEANIMATE_ELIMINATE = 1;          // the piece is cleared
constexpr int PVEANIMATE_GENERATE_4ROW = 2;      // it becomes a row stripe
constexpr int PVEANIMATE_GENERATE_4COL = 3;      // ... a column stripe
constexpr int PVEANIMATE_GENERATE_4_STRENGH = 4; // ... a wrapped piece
constexpr int PVEANIMATE_GENERATE_SUPER = 5;     // ... a colour bomb
constexpr int PVEANIMATE_GENERATE_COMBINANT = 6; // ... a lotus pod

constexpr int pDestoryTypeElement = 1; // a piece breaks
constexpr int pDestoryTypeBarrier = 2; // a layer breaks

// --- Shapes of a match. The higher shape wins a cell that two matches want.
constexpr int EOEliminatType_1 = 0;         // one cell, struck by the hammer or the wind
constexpr int EOEliminatType_3 = 1;         // three in a line
constexpr int EOEliminatType_4_ROW = 2;     // four in a row
constexpr int EOEliminatType_4 = 2;         // four in any line, for hints
constexpr int EOEliminatType_4_COL = 3;     // four in a column
constexpr int EOEliminatType_4_BEND = 4;    // an L or a T
constexpr int EOEliminatType_5 = 5;         // five in a line
constexpr int EOEliminatType_4_USEROW = 6;  // a row stripe fires
constexpr int EOEliminatType_4_USECOL = 7;  // a column stripe fires
constexpr int EOEliminatType_4_USEBEND = 8; // a wrapped piece bursts
constexpr int EOEliminatType_5_SUPER = 9;   // a colour bomb takes one kind of animal
constexpr int EOEliminatType4T4 = 12;       // two stripes are swapped: two beams
constexpr int EOEliminatType4TL = 13;       // stripe and wrapped piece: a broad band of beams
constexpr int EOEliminatTypeLTL = 14;       // two wrapped pieces: a great blast
constexpr int EOEliminatType4T5 = 15;       // stripe and colour bomb: one kind of animal becomes stripes
constexpr int EOEliminatTypeLT5 = 16;       // wrapped piece and colour bomb: ... becomes wrapped pieces
constexpr int EOEliminatType5T5 = 17;       // two colour bombs: the whole board clears

// --- How a level presents its firing pieces: one by one, or all planned first.
constexpr int ElimCalculateDefalut = 0; // each fires while the pieces of the last still fall
constexpr int ElimCalculateType1 = 1;   // all shots are worked out, then played in quick succession
constexpr int ElimCalculateType2 = 2;   // the same

// --- Tips.
constexpr int PVE_TIP_LAST5 = 1;     // five moves are left; shows nothing
constexpr int PVE_TIP_SHOWNICE = 2;  // praise for a long cascade
constexpr int PVE_TIP_RESET = 3;     // no move is left: the reshuffle and its banner
constexpr int PVE_TIP_FAIL = 4;      // out of moves or time: the offer of more
constexpr int PVE_TIP_ENJOYTIME = 5; // bonus time: no tip follows
constexpr int PVE_TIP_TIMEENED = 6;  // time is up; shows nothing
constexpr int PVE_TIP_LAST4 = 7;     // four moves are left; shows nothing
constexpr int PVE_TIP_ADDSTEP = 9;   // the bar recommends more moves, and power magic
constexpr int PVE_TIP_WIN = 10;      // the bar recommends power magic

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
