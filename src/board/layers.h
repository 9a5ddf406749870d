// Whatever lies on a cell besides its piece is a layer: walls, covers, ice, fences, monsters, doors, clouds.
// The store knows every layer of the board.
#pragma once

#include "board/cells.h"
#include "core/containers.h"
#include "core/handle.h"

#include <array>
#include <bit>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <vector>

class Node;
struct Layer;
struct pCombat;
struct StartLayer;
using LayerPtr = std::shared_ptr<Layer>;

// The settings and the state of one layer, for all kinds. Each line names the kinds that use it.
// docs/obstacles.md explains what a level can set, and each kind reads that in its file in `obstacles/`.
struct LayerInfo
{
	int type = 0; // all: the layer's code
	// Cage, colour door: the colour. Cloud: thin, thick, with stars or with a boss. Ice storm: what it scatters.
	// Locked door: the door or a lock. River monster, snowman: the first part or another. Turbo: its way's id.
	int subType = 0;
	int state = 0;          // snowman: 0 whole, 1 hit. Swallow monster: 1 awake, 2 dazed, gone at 3
	int lastState = 0;      // the same two: `state` as their last turn left it
	int eliminateIndex = 0; // ice storm: hits taken. Road cells count theirs, too, but nothing reads that
	int eliminateNum = 0;   // ice storm: how many it survives
	int reScureIndex = 0;   // cage: hits since its last turn
	int reScureTime = 0;    // cage: hits until it opens
	int windIndex = 0;      // wind bag: hits taken; -1 while it blows
	int windNum = 0;        // wind bag: hits until it blows
	// Cage: animals that come out. Locked door: pieces locked at a time. Snowman: his hits. Swallow monster: while
	// so many are there, no new one comes. Wind bag: its targets.
	int count = 0;
	int range = 0;            // swallow monster: moves until a new one comes
	int currentstep = 0;      // swallow monster: moves counted towards `range`; -1: none until one is beaten
	int step = 0;             // flower: moves until it eats the piece that it has chosen
	int Index = 0;            // flower: which of these moves it is, from 1; 0: no piece chosen
	int index = 0;            // snowman: which of his four parts this is. Not to be mixed up with `Index`
	int cd = 0;               // locked door: moves until it locks ...
	int currCD = 0;           // ... and how many of them were made
	int direction = 0;        // locked door: a `DoorFacing`
	int pKey = 0;             // a locked door's lock: the door's cell
	bool isSeparate = false;  // splitting jumper: it has counted for the goal
	bool willProcess = false; // colour door, ice storm: hit, and its turn comes. Turbo: it is under way
	bool isOpen = false;      // flip door
	bool isMust = false;      // rabbit: it comes back when caught
	std::vector<int> cols;    // swallow monster: columns in which no new one comes
	// Snowman: his first targets, and turbo: its way, both by cell key. UFO: the row that it makes for, by column.
	std::vector<int> points;
	std::weak_ptr<Layer> parent; // river monster: its first part, by which it is known
	Cell marked;                 // flower: the piece that it has chosen; row 0: none

	// This cell on one turbo's way.
	struct Light
	{
		int Index = 0;  // its place on the way, from 1
		int sPoint = 0; // on the last cell: where the next turbo is born
		int state = 0;  // 1: lit
	};
	std::map<int, Light> path; // light: by the way's id
};

struct Layer
{
	int value = 0; // the layer's code
	int row = 0;
	int col = 0;
	bool hasInfo = false; // put with settings, not by code alone
	LayerInfo info;
	int eliminateIndex = 0;  // hits taken ...
	int eliminateNum = 0;    // ... and needed; 0 for kinds that do not count
	bool isSeparate = false; // a splitting jumper was hit
	MovePath light;          // a turbo's way

	Handle<Node> node;
	Handle<Node> node2;

	Cell cell() const { return {row, col}; }
	int key() const { return getValue(row, col); }
	bool isUsedUp() const { return eliminateIndex >= eliminateNum; }
};

// A set of layer codes, for "does this cell carry any of these".
class LayerKinds
{
public:
	constexpr LayerKinds() = default;
	constexpr LayerKinds(std::initializer_list<int> codes)
	{
		for (const int code : codes)
			add(code);
	}
	constexpr void add(int code) { half(code) |= bit(code); }
	constexpr void remove(int code) { half(code) &= ~bit(code); }
	constexpr bool has(int code) const { return (code < 64 - lowest ? low_ : high_) & bit(code); }
	constexpr bool meets(const LayerKinds& other) const
	{
		return (low_ & other.low_) || (high_ & other.high_);
	}
	template <class Visit>
	void forEach(Visit visit) const
	{
		for (std::uint64_t rest = low_; rest; rest &= rest - 1)
			visit(std::countr_zero(rest) - lowest);
		for (std::uint64_t rest = high_; rest; rest &= rest - 1)
			visit(std::countr_zero(rest) + 64 - lowest);
	}
	constexpr LayerKinds operator|(const LayerKinds& other) const
	{
		LayerKinds both = *this;
		both.low_ |= other.low_;
		both.high_ |= other.high_;
		return both;
	}

	static constexpr int lowest = 8; // codes run from -8 to 119

private:
	static constexpr std::uint64_t bit(int code) { return std::uint64_t{1} << ((code + lowest) % 64); }
	constexpr std::uint64_t& half(int code) { return code < 64 - lowest ? low_ : high_; }

	std::uint64_t low_ = 0;
	std::uint64_t high_ = 0;
};

// The parts of river monsters: a code for each of the seven kinds.
constexpr LayerKinds monster_parts{101, 102, 103, 104, 105, 106, 107};

// Whether this kind of layer counts its hits: ice cubes, mud, crates, and the fences that break.
bool checkMutilBarrier(int code);

// What one hit does to a layer.
enum class HitResult
{
	removed,
	shown,  // it stays, and the player sees the hit
	hidden, // it stays, and shows nothing before its own turn
};

class pbufferData
{
public:
	using List = std::vector<LayerPtr>; // the newest layer first

	explicit pbufferData(pCombat* board = nullptr) : combat_(board) {}

	// Puts a new layer on a cell and draws it. Gives none for a rabbit, which is a kind of piece.
	LayerPtr insert(int key, int code, const LayerInfo* info = nullptr);
	LayerPtr insert(int key, const StartLayer& layer);

	// One hit on the first layer of that code. The result is for the view: null when the hit shows nothing.
	// `force` also takes a splitting jumper or an ice storm away at once; nothing passes it today.
	LayerPtr remove(int key, int code, bool force = false);

	bool has(int key, int code) const { return kinds_[key].has(code); }
	bool has(int key, const LayerKinds& kinds) const { return kinds_[key].meets(kinds); }
	bool has(Cell cell, int code) const { return has(cell.key(), code); }
	bool has(Cell cell, const LayerKinds& kinds) const { return has(cell.key(), kinds); }

	// The newest layer of the cell that is of one of these kinds, or none.
	LayerPtr getIsExist(int key, const LayerKinds& kinds) const;
	LayerPtr getIsExist(int key, int code) const { return getIsExist(key, LayerKinds{code}); }

	// The cells on which these kinds lie. Only the store knows that: keep no separate list.
	CellSet cellsWith(const LayerKinds& kinds) const;
	bool any(int code) const { return !cells_with_[code + LayerKinds::lowest].empty(); }

	// All layers of these kinds by ascending key, as they lie now: the store may change
	// while the list is read.
	List all(const LayerKinds& kinds) const;
	List all(int code) const { return all(LayerKinds{code}); }
	bool holds(const LayerPtr& layer) const; // it still lies on the board

	const List& getBarrierBykey(int key) const { return bufferData_[key]; }

	void deleteBarrier(const LayerPtr& layer);              // this very layer, wherever it lies
	void exChageBarrier(const LayerPtr& layer, int to_key); // ... goes to the top of a cell, as it is

	// Whole cells, for boards that scroll and roads that move.
	List deleteBarrierBykey(int key);
	void changeBarrierBykeyNoDelete(const List& list, int new_key);

	pbufferData copyInfo() const; // a snapshot of all layers, attached to no board

	// --- Nothing calls these today.
	void changeBarrierBykey(const List& list, int new_key, int old_key);
	void changeBarrierBykeyDiff(const List& list, int new_key, int old_key);
	void deleteAllBarrier();
	void printArrayInfo() const;

private:
	void store(int key, const LayerPtr& layer);
	void recountKinds(int key);

	pCombat* combat_;
	Grid<List> bufferData_;
	Grid<LayerKinds> kinds_;
	std::array<CellSet, 128> cells_with_; // by code
};
