// Whatever lies on a cell besides its piece is a layer: walls, covers, ice, fences, monsters, doors, clouds.
// The store knows every layer of the board.
#pragma once

#include "board/cells.h"
#include "board/layer_info.h"
#include "core/handle.h"

#include <array>
#include <bit>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <vector>

class Node;
struct Layer;
struct pCombat;
struct StartLayer;
using LayerPtr = std::shared_ptr<Layer>;

struct Layer
{
	int value = 0; // the layer's code
	int row = 0;
	int col = 0;
	LayerInfo info;         // what its kind keeps of it
	int eliminateIndex = 0; // hits taken ...
	int eliminateNum = 0;   // ... and needed; 0 for kinds that do not count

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
	LayerPtr insert(int key, int code, LayerInfo info = {});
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

	// --- Currently unused: kept as part of the interface.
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
