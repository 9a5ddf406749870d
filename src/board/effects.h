// What a special piece, a combination or a booster strikes. Each function adds one match to those that wait.
#pragma once

#include "board/board.h"

enum class StruckBy
{
	other,
	hammer, // fells a road monster at one blow
	windBag,
};
SubSetPtr getOneElements(pCombat& board, Cell cell, StruckBy by = StruckBy::other);
bool isReachedByOneBlow(const pCombat& board, Cell cell); // else `getOneElements` strikes nothing there
SubSetPtr GetRowEliment(pCombat& board, Cell cell, std::optional<bool> triggered = {});
SubSetPtr GetColEliment(pCombat& board, Cell cell, std::optional<bool> triggered = {});
// A wrapped piece: strikes the cells around it, in spite of the name.
SubSetPtr GetColAndRowEliment(pCombat& board, Cell cell, std::optional<bool> triggered = {});
// A colour bomb. None when it finds no piece to take.
SubSetPtr GetSuperEliment(pCombat& board, Cell cell, std::optional<bool> triggered = {});

void get4To4Elements(pCombat& board, Cell one, Cell other);
void getBendTo4Elements(pCombat& board, Cell wrapped, Cell stripe);
void getBendToBendElement(pCombat& board, Cell one, Cell other);

// Fires whatever special piece lies there, by its code; none when it is none.
SubSetPtr fireSpecial(pCombat& board, Cell cell, int code, std::optional<bool> triggered = {});
