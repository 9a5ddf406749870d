// A list that scrolls, up and down or sideways. Cells are built when they come into view and taken down when
// they leave it. Dragging scrolls and takes the press from the button under the finger; a fling runs out
// gently.
#pragma once

#include "engine/widgets.h"

#include <functional>
#include <map>

class ListView : public ClipWindow
{
public:
	enum class Way
	{
		vertical,
		horizontal
	};
	enum class Fill
	{
		from_top, // the first cell at the top, or at the left
		from_bottom
	};

	// What the list shows. `cell` builds cell i (from 0); `cell_length` tells its height, or width when
	// sideways.
	struct Source
	{
		std::function<int()> count;
		std::function<float(int index)> cell_length;
		std::function<NodePtr(int index)> cell;
		std::function<void(int index, Node& cell)> tapped; // optional
	};

	ListView(Size window, Way way, Source source, Fill fill = Fill::from_top);

	void reload(); // asks for everything anew; keeps the offset where it still fits
	void reloadCell(int index);
	Node* cellAt(int index) const; // none when out of sight

	// How far the content has been moved, from 0 (its start shows) to maxOffset(). Builds the cells that this
	// brings into view before it returns.
	float offset() const { return offset_; }
	float maxOffset() const;
	void setOffset(float offset, float seconds = 0);
	void showCell(int index, float seconds = 0);

	std::function<void(float offset)> on_scroll; // at every change, animated or not
	bool draggable = true;                       // false: buttons stay live, the list stands still
	bool keep_cells = false;                     // true: cells that leave the view are kept, not taken down
	bool swallow = true;                         // false: what lies behind sees the touch as well

	void advance(double seconds) override;
	double secondsToEvent() const override;

private:
	void place();
	float cellStart(int index) const;

	Way way_;
	Fill fill_;
	Source source_;
	std::vector<float> starts_; // where each cell begins, and last the whole length
	std::map<int, NodePtr> cells_;
	std::shared_ptr<Node> content_;
	float offset_ = 0;
	float target_ = 0, glide_left_ = 0; // an animated change of the offset
	float speed_ = 0;                   // of a fling
	bool dragged_ = false;
};
