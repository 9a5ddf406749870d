// Coordinates: the board layer, the two effect layers above it, and conversions between them. While there is
// no battle screen there are no layers; then nothing is drawn, but the rules wait just as long.
#pragma once

#include "board/attempt.h"
#include "engine/scene/node.h"

#include <functional>

Node* boardLayer();
Node* lowerEffects();
Node* upperEffects();

// The middle of a cell's picture, on the board layer; also between cells and outside the board.
Point cellPoint(Cell cell);
Point cellPoint(double row, double col);
Point cellPointOn(const Node& layer, Cell cell);

// The same place on the screen, as another layer sees it; from the board layer when none is named.
Point gameViewPointConvertTo(Point point, const Node& target, const Node* source = nullptr);

// Notices stand here, over the middle of the board.
constexpr Point getGui17_10Point()
{
	return {160, 260};
}

// A random number for purely visual effects. It has its own generator, so the game's seed is not affected.
float randomForLooks(float low, float high);

// A delayed step that belongs to this attempt; an empty function is ignored.
void later(double seconds, std::function<void()> step);

// A pooled effect: plays its timeline, then goes. None when there is no such layer.
Node* showEffect(Node* layer, std::string_view layout, Point at, std::string_view timeline, int z = 0);
Node* showEffectOver(Node* layer, std::string_view layout, Cell cell, std::string_view timeline, int z = 0);

// A piece or a layer that leaps or flies is lifted above the board, and put back when it has landed. Both
// times it stays where it is on the screen.
struct LiftedNode
{
	Handle<Node> node;
	int z = 0; // on the board
};
LiftedNode liftAboveBoard(Node& node, int z = 100);

// Only a node that a cell's record or a layer still owns comes back: one that was cleared meanwhile is left
// to its end, and one that has begun to fall is back already.
bool putBackOnBoard(const LiftedNode& lifted);

// A window on the board, from one corner cell to the other: what is moved into it keeps its place and shows
// only over these cells. Its children go when it is removed, so move them back first. None without a board.
Node* addBoardWindow(Cell one, Cell other, int z = 0);
