#include "board/runs.h"

#include "board/obstacles/road_monsters.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace
{
// Where the special piece of a run lands.
enum class Landing
{
	inside,  // a little way into the run: nobody chose
	onStart, // on the cell from which the run was found: the piece that the player moved
};

enum class Claims
{
	settle,
	leave, // only to look at a run that may cross another
};

struct Run
{
	SubSetPtr match; // none when it is too short
	int end = 0;     // how far it reaches, up or right
};

struct NewPiece
{
	int base = TYPE_ELEMINATE_3;
	int kind = PVEANIMATE_ELIMINATE;
	int inside = 0; // places from the lower or left end
};

bool isClaimed(const pCombat& board, Cell cell)
{
	return board.checkMaxtrixFlags[cell] != nullptr;
}

int codeOfNewPiece(int base, int colour)
{
	return base == TYPE_ELEMINATE_5 ? TYPE_ELEMINATE_5 : base + colour;
}

// A line of four lying down makes a column stripe, a standing one a row stripe.
NewPiece newPieceOf(int colour, int count, bool vertical)
{
	if (colour == pTYPE_Element_Combinant)
		return {pTYPE_Element_Combinant2 - pTYPE_Element_Combinant, PVEANIMATE_GENERATE_COMBINANT, 1};
	if (colour == pTYPE_Element_Combinant2 || count < 4)
		return {};
	if (count > 4)
		return {TYPE_ELEMINATE_5, PVEANIMATE_GENERATE_SUPER, 2};
	return vertical ? NewPiece{TYPE_ELEMINATE_4_ROW, PVEANIMATE_GENERATE_4ROW, 1}
					: NewPiece{TYPE_ELEMINATE_4_COL, PVEANIMATE_GENERATE_4COL, 1};
}

int shapeOf(int colour, int count, bool vertical)
{
	if (colour > pNormalMax_ICON || count < 4)
		return EOEliminatType_3;
	if (count > 4)
		return EOEliminatType_5;
	return vertical ? EOEliminatType_4_COL : EOEliminatType_4_ROW;
}

// The new special piece never replaces one that is special already, as long as the run has a plain one. None
// when it has not.
template <class IsPlain>
std::optional<int> placeOfNewPiece(int wanted, int first, int last, const IsPlain& isPlain)
{
	if (isPlain(wanted))
		return wanted;
	for (int place = first; place <= last; ++place)
		if (isPlain(place))
			return place;
	return {};
}

// The run of one colour through `start`, along its row or column, and the special piece that it makes.
Run EliminateRecord(pCombat& board, Cell start, bool vertical, Landing landing, Claims claims)
{
	const auto position = [&](Cell cell) { return vertical ? cell.row : cell.col; };
	const auto at = [&](int place) { return vertical ? Cell{place, start.col} : Cell{start.row, place}; };
	const int here = position(start);
	if (!CheckIsEliminateEliment(board, start) || (claims == Claims::settle && isClaimed(board, start)))
		return {nullptr, here};
	const int colour = colourOf(board.array[start]);
	if (colour == 0)
		return {nullptr, here};

	const auto joins = [&](int place)
	{
		const Cell cell = at(place);
		return simpleCheckValueEqual(board.array[cell], colour) && CheckIsEliminateEliment(board, cell) &&
			!isClaimed(board, cell);
	};
	int first = here;
	while (first > 1 && joins(first - 1))
		--first;
	const int last_possible = vertical ? board.colMaxRow[start.col] : pMaxCol;
	int last = here;
	while (last < last_possible && joins(last + 1))
		++last;
	const int count = last - first + 1;
	if (count < 3)
		return {nullptr, last};

	const auto match = std::make_shared<subSet>();
	match->value = colour;
	match->count = count;
	match->eoeType = shapeOf(colour, count, vertical);

	const NewPiece piece = newPieceOf(colour, count, vertical);
	const bool earns_piece = piece.kind != PVEANIMATE_ELIMINATE;
	const int wanted = earns_piece && landing == Landing::inside ? first + piece.inside : here;
	const auto isPlain = [&](int place)
	{ return colour > pNormalMax_ICON || CheckIs3Elements(board.array[at(place)]); };
	const std::optional<int> lands_at =
		earns_piece ? placeOfNewPiece(wanted, first, last, isPlain) : std::nullopt;
	match->row = at(lands_at.value_or(wanted)).row;
	match->col = at(lands_at.value_or(wanted)).col;

	for (int place = first; place <= last; ++place)
	{
		const Cell cell = at(place);
		CellEntry entry{cell.row, cell.col, board.array[cell], PVEANIMATE_ELIMINATE, pTYPE_NONE};
		if (place == lands_at)
			entry = {cell.row, cell.col, codeOfNewPiece(piece.base, colour), piece.kind, colour};
		if (claims == Claims::settle)
		{
			InsertSubsetListInfo(board, match, entry);
		}
		else
		{
			match->list.set(cell.key(), entry);
			match->orignlist.add(cell);
		}
	}
	if (claims == Claims::settle)
		board.cacheTable.insert(lands_at ? board.cacheTable.begin() : board.cacheTable.end(), match);
	return {match, last};
}

void makeBomb(subSet& match)
{
	CellEntry* entry = match.list.find(match.anchor().key());
	if (!entry) // another match has that cell
		return;
	entry->code = TYPE_ELEMINATE_5;
	entry->kind = PVEANIMATE_GENERATE_SUPER;
	entry->oldCode = match.value;
	match.eoeType = EOEliminatType_5;
}

void makeWrapped(subSet& match, CellEntry& entry)
{
	match.row = entry.row;
	match.col = entry.col;
	entry.code = match.value + TYPE_ELEMINATE_BEND;
	entry.kind = PVEANIMATE_GENERATE_4_STRENGH;
	entry.oldCode = match.value;
}

// `crossing` meets `match` at `corner`. Says whether the place of the new piece is settled.
bool joinAtCorner(subSet& match, const subSet& crossing, Cell corner)
{
	if (match.eoeType == EOEliminatType_5)
	{
		makeBomb(match);
		return true;
	}
	if (crossing.eoeType == EOEliminatType_5)
	{
		if (crossing.anchor() == corner)
			makeBomb(match);
		return true;
	}
	match.eoeType = EOEliminatType_4_BEND;
	CellEntry& entry = *match.list.find(corner.key());
	if (!CheckIs3Elements(entry.code) && !entry.makesPiece())
		return false;
	makeWrapped(match, entry);
	return true;
}

// Every run that crosses this one joins it: an L or a T makes one wrapped piece, a five beats it with a bomb.
void processRecordBend(pCombat& board, const SubSetPtr& match, bool crossed_vertically)
{
	if (match->value > pNormalMax_ICON)
		return;
	const CellMap<CellEntry> own_cells = match->list;
	for (const auto& [key, own] : own_cells)
	{
		const Cell corner = own.cell();
		if (!match->list.has(key))
			continue;
		const SubSetPtr crossing =
			EliminateRecord(board, corner, crossed_vertically, Landing::onStart, Claims::leave).match;
		if (!crossing)
			continue;
		const bool placed = joinAtCorner(*match, *crossing, corner);
		for (const auto& [other_key, entry] : crossing->list)
			if (other_key != key)
				InsertSubsetListInfo(board, match, entry);
		if (placed)
			continue;
		for (auto& [other_key, entry] : match->list)
			if (CheckIs3Elements(entry.code))
			{
				makeWrapped(*match, entry);
				break;
			}
	}
	if (match->eoeType == EOEliminatType_4_BEND)
		for (auto& [key, entry] : match->list)
			if (entry.makesPiece() && entry.cell() != match->anchor())
			{
				entry.kind = PVEANIMATE_ELIMINATE;
				entry.code = board.array[entry.cell()];
				entry.oldCode = pTYPE_NONE;
			}
}

bool scanLines(pCombat& board, bool vertical)
{
	bool found = false;
	const int lines = vertical ? pMaxCol : pMaxRow;
	const int last_start = (vertical ? pMaxRow : pMaxCol) - 2;
	for (int line = 1; line <= lines; ++line)
		for (int place = 1; place <= last_start; ++place)
		{
			const Cell start = vertical ? Cell{place, line} : Cell{line, place};
			const Run run = EliminateRecord(board, start, vertical, Landing::inside, Claims::settle);
			if (run.match)
			{
				found = true;
				processRecordBend(board, run.match, !vertical);
			}
			place = std::max(place, run.end);
		}
	return found;
}
}

void ClearCacheTable(pCombat& board)
{
	board.cacheTable.clear();
}

void clearClaims(pCombat& board)
{
	board.checkMaxtrixFlags.fill({});
	board.mechanics.of<RoadMonsters>().struckRoadCells = {};
}

void changeElement(pCombat& board, Cell one, Cell other)
{
	std::swap(board.array[one], board.array[other]);
}

void InsertSubsetListInfo(pCombat& board, const SubSetPtr& match, const CellEntry& wanted)
{
	CellEntry entry = wanted;
	const Cell cell = entry.cell();
	const int key = cell.key();
	if (board.buffData.has(key, pType_Barrier_CNFill))
	{
		// Runs that cross on a monster are one blow. Each piece that they set off is another, until it falls.
		CellSet& struck = board.mechanics.of<RoadMonsters>().struckRoadCells;
		const bool has_fallen = board.checkMaxtrixFlags[key] != nullptr;
		if (has_fallen || (struck.has(cell) && !match->isSetOff()))
			return;
		struck.add(cell);
		if (!hitRoadMonster(board, *match, entry))
			return;
	}
	match->list.set(key, entry);
	match->orignlist.add(cell);

	SubSetPtr& holder = board.checkMaxtrixFlags[key];
	if (!holder)
	{
		holder = match;
		return;
	}
	if (holder == match)
		return;

	const CellEntry* held = holder->list.find(key);
	const int held_kind = held ? held->kind : PVEANIMATE_NONE;
	bool takes_over = held_kind < entry.kind || match->eoeType > holder->eoeType;
	if (match->isSetOff())
	{
		// A fired piece leaves what others clear, and never lets a new piece be born in its way.
		takes_over = held_kind > PVEANIMATE_ELIMINATE;
		if (!takes_over)
			match->orignlist.remove(cell);
	}
	if (takes_over)
	{
		holder->list.erase(key);
		holder = match;
	}
	else
	{
		match->list.erase(key);
	}
}

bool findRunThrough(pCombat& board, Cell cell, bool vertical)
{
	const Run run = EliminateRecord(board, cell, vertical, Landing::onStart, Claims::settle);
	if (run.match)
		processRecordBend(board, run.match, !vertical);
	return run.match != nullptr;
}

bool EliminateElement(pCombat& board)
{
	ClearCacheTable(board);
	clearClaims(board);
	if (!hasRun(board))
		return false;
	const bool lying = scanLines(board, false);
	const bool standing = scanLines(board, true);
	return lying || standing;
}

bool hasRun(const pCombat& board)
{
	Grid<int> colours;
	for (const Cell cell : all_cells)
		colours[cell] = colourOf(board.array[cell]);
	const auto canJoin = [&](Cell cell)
	{ return CheckIsEliminateEliment(board, cell) && cell.row <= board.colMaxRow[cell.col]; };
	const auto isRun = [&](Cell one, Cell middle, Cell other)
	{
		const int colour = colours[middle];
		return colour && colour == colours[one] && colour == colours[other] && canJoin(one) &&
			canJoin(middle) && canJoin(other);
	};
	return std::ranges::any_of(all_cells, [&](Cell cell)
		{ return isRun(cell.left(), cell, cell.right()) || isRun(cell.below(), cell, cell.above()); });
}
