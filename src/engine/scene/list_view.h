// A list that scrolls, up and down or sideways. Cells are built when they come into view and taken down when
// they leave it. Dragging scrolls and takes the press from the button under the finger; a fling runs out
// gently; the ends give a little and spring back.
#pragma once

#include "engine/scene/widgets.h"

#include <functional>
#include <map>

struct Touch;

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

	// What the list shows. `cell` builds cell i (from 0);
	// `cell_length` tells its height, or width when sideways.
	struct Source
	{
		std::function<int()> count;
		std::function<float(int index)> cell_length;
		std::function<NodePtr(int index)> cell;
		std::function<void(int index, Node& cell)> tapped; // optional; not for a tap on the cell's buttons
	};

	ListView(Size window, Way way, Source source, Fill fill = Fill::from_top);

	// For a list that a layout defines: the layout names the row, and `showRows` fills each row in. A row is
	// built around the middle of its place, and tagged with its index.
	std::string row_layout;
	float row_length = 0;
	using RowCall = std::function<void(int index, Node& row)>;
	void showRows(int count, RowCall fill, RowCall tapped = {});

	void reload(); // asks for everything anew; keeps the offset where it still fits
	void reloadCell(int index);
	Node* cellAt(int index) const;     // none when out of sight
	int cellUnder(Point screen) const; // the index of the cell at this point, -1 when there is none

	// How far the content has been moved, from 0 (its start shows) to maxOffset(). Builds the cells that this
	// brings into view before it returns.
	float offset() const { return offset_; }
	float maxOffset() const;
	void setOffset(float offset, float seconds = 0);
	float cellStart(int index) const; // the offset at which this cell begins

	std::function<void(float offset)> on_scroll; // at every change, animated or not
	// The player scrolls: how far since the finger touched the list, or since the wheel began to turn it.
	std::function<void(float way)> on_scroll_by_hand;
	bool draggable = true;   // false: buttons stay live, the list stands still
	bool keep_cells = false; // true: cells that leave the view are kept, not taken down
	bool swallow = true;     // false: what lies behind sees the touch as well

	void turn(Point notches); // see `wheelTurned`

	void advance(double seconds) override;
	double secondsToEvent() const override;

protected:
	void entered() override;
	void exited() override;

private:
	enum class Motion
	{
		rest,
		held,  // under the finger
		fling, // running out, or springing back from an end
		glide  // on its way to an offset that was asked for
	};

	bool began(const Touch& touch);
	void moved(const Touch& touch);
	bool becomesDrag(const Touch& touch);
	void ended(const Touch& touch);
	void letGo();
	void takeGrip();

	void moveBy(double seconds);
	void setMotion(Motion motion);
	void scrollTo(float offset);
	void place();
	void buildCells(int first, int last);
	float along(Point way) const;
	float viewLength() const;

	Way way_;
	Fill fill_;
	Source source_;
	std::vector<float> starts_{0}; // where each cell begins, and last the whole length
	std::map<int, NodePtr> cells_;
	int first_ = 0, last_ = -1; // cells in view
	NodePtr content_;
	float offset_ = 0;

	Motion motion_ = Motion::rest;
	float speed_ = 0; // points a second
	float glide_from_ = 0, glide_to_ = 0;
	double glide_seconds_ = 0, glided_ = 0;

	bool pressed_ = false;
	float grip_ = 0; // the offset that the finger would give without the ends
	Point last_touch_;
	float dragged_ = 0; // since the last frame
	float turned_ = 0;  // by the wheel, since anything else moved the list
};

// A mouse's wheel or a touchpad moves the list that a finger could drag at this point. Notches count upwards
// and to the right; a touchpad reports parts of one.
void wheelTurned(Point at, Point notches);
