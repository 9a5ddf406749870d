// Pieces on the move. They stretch as they fall and squash as they land; a swap goes a little too far and
// comes back. When a piece arrives is a rule of the game; how it gets there is for the eye.
#include "board/view.h"
#include "board_view/finger.h"
#include "board_view/flights.h"
#include "board_view/node_pool.h"
#include "board_view/obstacles/looks.h"
#include "board_view/pieces.h"
#include "board_view/places.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/sounds.h"

#include <algorithm>
#include <cmath>

namespace
{
// --- Falls.

constexpr float gravity = 1.45f; // the power of time with which a fall grows
constexpr float cell = 37;

// A stretch of the way, and the part of the whole at which it ends.
struct Leg
{
	Point from;
	Point to;
	float ends;
	float gate = 0;     // the piece comes out from under a rim or a portal at this height; 0: it is out
	bool sinks = false; // into a portal

	// What is beyond the edge is not seen: there the piece is squeezed against it.
	void squeeze(Node& piece) const
	{
		const float beyond = sinks ? from.y - piece.position.y
			: gate > 0             ? piece.position.y + cell / 2 - gate
								   : 0;
		const float hidden = std::clamp(beyond, 0.0f, cell);
		piece.squash.y = 1 - hidden / cell;
		piece.position.y += (sinks ? hidden : -hidden) / 2;
		piece.opacity = piece.squash.y > 0.15f ? 1 : 0; // flatter, it would be a line
	}
};

struct Way
{
	std::vector<Leg> legs;
	float gate = 0; // of the legs that are added now

	void add(Point from, Point to, bool sinks = false)
	{
		const float before = legs.empty() ? 0 : legs.back().ends;
		legs.push_back({from, to, before + length(to - from), gate, sinks});
	}

	void comeOutAbove(Cell first) { gate = cellPoint(first).y + cell / 2; }

	// `part` of the way has been made.
	void show(Node& piece, float part) const
	{
		const float made = part * legs.back().ends;
		float begins = 0;
		const Leg* leg = &legs.front();
		for (const Leg& next : legs)
		{
			leg = &next;
			if (made <= next.ends)
				break;
			begins = next.ends;
		}
		const float share = leg->ends > begins ? std::min((made - begins) / (leg->ends - begins), 1.0f) : 1;
		piece.position = between(leg->from, leg->to, share);
		leg->squeeze(piece);
	}
};

Point stepPoint(const MovePath::Step& step)
{
	return cellPoint({step.row, step.col});
}

bool isPortalHop(const MovePath::Step& from, const MovePath::Step& to)
{
	const auto& portals = PGameData.combat->refill.portalsIn;
	const auto found = portals.find(from.key());
	return found != portals.end() && found->second == to.key();
}

// The first cell of a new piece: the top of its column or section, or a portal's exit
// that brings pieces itself.
Cell entranceOf(const MovePath& path)
{
	const pCombat& board = *PGameData.combat;
	const MovePath::Step& first = path.getRolColAt(std::max(path.currentIndex - 1, 1));
	if (path.IsUseSection && board.refill.portalsOut.contains(first.key()))
		return {first.row, first.col};
	const int col = path.getLastOne().col;
	return {path.IsUseSection ? feedRow(board, col) : board.colMaxRow[col], col};
}

Way wayOf(const fallAction& fall)
{
	Way way;
	const MovePath& path = fall.path;
	if (fall.isCreate)
		way.comeOutAbove(entranceOf(path));
	for (int i = path.currentIndex; i > 1; --i)
	{
		const MovePath::Step& from = path.getRolColAt(i);
		const MovePath::Step& to = path.getRolColAt(i - 1);
		const Point a = stepPoint(from), b = stepPoint(to);
		if (isPortalHop(from, to))
		{
			way.add(a, a - Point{0, cell}, true);
			way.comeOutAbove({to.row, to.col});
			way.add(b + Point{0, cell}, b);
		}
		else if (from.col != to.col && from.row - to.row > 1)
		{
			const Point beside{b.x, a.y - cell};
			way.add(a, beside);
			way.add(beside, b);
		}
		else
		{
			way.add(a, b);
		}
	}
	if (way.legs.empty())
		way.add(cellPoint(fall.source()), cellPoint(fall.target()));
	return way;
}

ActionPtr fallAlong(Node& piece, float seconds, Way way)
{
	way.show(piece, 0);
	return during(seconds, [way = std::move(way), &piece](float part)
		{ way.show(piece, part >= 1 ? 1 : std::pow(part, gravity)); });
}

void fallAlong(Node& piece, const fallAction& fall, Way way)
{
	piece.run(fallAlong(piece, static_cast<float>(fall.seconds()), std::move(way)));
}

// --- The deal.

constexpr float column_falls = 0.38f; // from the rim to the lowest of eight rows

// The cell below the rim from under which a piece comes: that of its column or of a gap in it.
Cell dealtFrom(Cell place)
{
	const auto& layers = PGameData.combat->buffData;
	while (place.above().isOnBoard() && !layers.has(place.above(), {pTYPE_WALL, pTYPE_HELL, pTYPE_HOLL}))
		place = place.above();
	return place;
}

// All fall equally fast, so those that fall less far start later.
void dealPiece(nodeInfo& target, Node& piece, float lands)
{
	const Cell place = target.cell(), first = dealtFrom(place);
	const int cells = first.row - place.row + 1;
	const float seconds = column_falls * std::pow(static_cast<float>(cells) / pMaxRow, 1 / gravity);
	Way way;
	way.comeOutAbove(first);
	way.add(piece.position + Point{0, cell * static_cast<float>(cells)}, piece.position);
	piece.visible = !isBuried(PGameData.combat->buffData, target.cell());
	ActionPtr fall = fallAlong(piece, seconds, std::move(way));
	piece.run(
		sequence(wait(lands - seconds), std::move(fall), call([&target] { gesture(target, "Drop1"); })));
}

// --- Swaps.

constexpr float swap_seconds = 0.15f;
constexpr double swap_reports = 0.16;

// The first piece passes in front of the other one.
void slide(Node* piece, Cell to, bool in_front)
{
	if (!piece)
		return;
	piece->stopActions(lean_tag);
	const Point from = piece->position, place = cellPoint(to);
	const float tilt = piece->rotation; // the finger has dragged it
	const float nearer = in_front ? 0.16f : -0.12f;
	piece->run(during(swap_seconds,
		[=](float part)
		{
			constexpr float far = 1.3f;
			const float back = part - 1;
			const float made = part >= 1 ? 1 : back * back * ((far + 1) * back + far) + 1;
			piece->position = between(from, place, made);
			piece->rotation = tilt * (1 - part);
			const float size = 1 + nearer * std::sin(part * 3.1416f);
			piece->squash = part >= 1 ? Point{1, 1} : Point{size, size};
		}));
}

// --- Reshuffles.

constexpr float lift_waits = 0.3333f;
constexpr float lift_seconds = 0.2f;
constexpr float fly_seconds = 0.3f;
constexpr float drop_seconds = 0.1f;
constexpr double reshuffle_seconds = 3;
constexpr int text_new_places = 2103;

void carryOver(const PieceMove& move)
{
	Node* layer = upperEffects();
	nodeInfo& target = PGameData.combat->cells[move.to];
	Node* piece = target.node.get();
	if (!layer || !piece)
		return;
	const Point over{0, cell / 2};
	const Point from = cellPointOn(*layer, move.from), to = cellPointOn(*layer, move.to);
	const LiftedNode lifted = liftAboveBoard(*piece);
	piece->position = from;
	gesture(target, "Commonshake");
	const auto comeHome = [lifted, cell = move.to]
	{
		if (putBackOnBoard(lifted))
			gesture(PGameData.combat->cells[cell], "Drop1");
	};
	piece->run(sequence(wait(lift_waits), easeOut(moveTo(lift_seconds, from + over)),
		easeInOut(moveTo(fly_seconds, to + over), 3), wait(randomForLooks(0, 0.2f)),
		easeIn(moveTo(drop_seconds, to)), call(comeHome)));
}
}

void revealPieces()
{
	constexpr float a_row_later = 0.045f;
	constexpr float a_column_later = 0.02f;
	if (!PGameData.combat)
		return;
	for (const Cell place : all_cells)
	{
		nodeInfo& target = PGameData.combat->cells[place];
		if (Node* piece = target.node.get())
			dealPiece(target, *piece,
				column_falls + a_row_later * static_cast<float>(place.row - 1) +
					a_column_later * static_cast<float>(place.col - 1));
	}
}

void PvedownMovingNodeInfo(const fallAction& fall, nodeInfo& target, Done landed)
{
	if (boardLayer())
	{
		Way way = wayOf(fall);
		if (fall.isCreate || looksOutdated(target))
			showPieceAt(target, way.legs.front().from);
		setPieceDepthTest(target, target.depthTest);
		if (Node* piece = target.node.get())
		{
			piece->visible = true;               // it may come out from under poison ...
			if (piece->parent() != boardLayer()) // it was lifted, and can't wait to be put back
				piece->moveTo(*boardLayer(), pieceLook(target).z);
			fallAlong(*piece, fall, std::move(way));
			playIfKnown(*piece, "Drop01"); // it stays stretched until it lands
		}
	}
	later(fall.seconds(),
		[&target, landed = std::move(landed)]
		{
			showUnlessBuried(target); // ... or go under it
			gesture(target, "Drop1");
			landed();
		});
}

void toyDropingAnimation(const fallAction& fall, Handle<Node> toy, Done landed)
{
	if (toy && boardLayer())
	{
		Way way = wayOf(fall);
		way.add(cellPoint(fall.target()), cellPoint(fall.target().below()));
		playIfKnown(*toy, "Drop01");
		fallAlong(*toy, fall, std::move(way));
	}
	later(fall.seconds(),
		[toy, from = fall.target(), landed = std::move(landed)]
		{
			if (!PGameData.pCRecords.empty())
				elementCollectionS(toy.get(), {.from = from, .end_scale = 1}, PGameData.pCRecords.front());
			landed();
		});
}

void playSwap(nodeInfo& one, nodeInfo& other, bool accepted, Done done)
{
	const auto swap = [&one, &other](bool there)
	{
		slide(one.node.get(), there ? one.cell() : other.cell(), true);
		slide(other.node.get(), there ? other.cell() : one.cell(), false);
	};
	swap(accepted);
	if (accepted)
		return later(swap_reports, std::move(done));
	later(swap_reports,
		[swap]
		{
			battlePlaySound(Sound::effect, "QV_exchange.mp3");
			swap(true);
		});
	later(2 * swap_reports, std::move(done));
}

void pveItemforceChange(nodeInfo& one, nodeInfo& other, Done then)
{
	const bool level = one.row == other.row;
	const char* timeline = level ? "Timeline1" : "Timeline2";
	if (Node* layer = upperEffects())
	{
		const Point middle = between(cellPoint(one.cell()), cellPoint(other.cell()), 0.5f);
		showEffect(layer, "Gui17_47", gameViewPointConvertTo(middle, *layer), timeline, 1);
	}
	later(layoutSeconds("Gui17_47", timeline) / 3, std::move(then));
}

void pCombatResetArrayAction(const std::vector<PieceMove>& moves, const char* banner, Done done)
{
	dropChosenPiece();
	const std::string_view layout = *banner ? banner : "Gui17_10";
	if (Node* layer = upperEffects())
		if (Node* notice = showEffect(layer, layout, getGui17_10Point(), "Timeline1", 101))
			if (auto* words = notice->member<Label>("words"))
				words->setText(text(text_new_places));
	const double banner_seconds = layoutSeconds(layout, "Timeline1");
	later(banner_seconds,
		[moves]
		{
			for (const PieceMove& move : moves)
				carryOver(move);
		});
	later(banner_seconds + lift_waits, [] { battlePlaySound(Sound::effect, "QV_tornado.mp3"); });
	later(reshuffle_seconds, std::move(done));
}
