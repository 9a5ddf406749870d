// The obstacles of a level file. Each creature reads its own settings, in its own file;
// here they are sorted out.
#pragma once

#include "board/field.h"
#include "board/level.h"

StartLayer readLayer(const Field& entry); // a code, or a record with its `type`
int readSpreadLayer(const Field& code);   // one that a bomb or a storm may scatter over the board

// The modes of the level, and whether its obstacles fit together. All else has been read before.
void readObstacleModes(const Field& root, MapRecord& level);

TempItem readTempItem(const Field& field); // a booster on a piece
