#include "board_view/pieces.h"

#include "board/view.h"
#include "board_view/places.h"
#include "engine/actions.h"
#include "engine/widgets.h"
#include "runtime/screens/level.h"

#include <algorithm>

namespace
{
constexpr int plain_z = -1;
constexpr int special_z = 0;
constexpr int carrier_z = 3; // road monsters and coins stand before their neighbours
constexpr float depth_of_pieces = -0.2f;
constexpr Point overlay_place{0, 15}; // from the feet, on which a piece stands
constexpr float coin_lower = 10;

enum Overlay
{
	no_overlay = 0,
	row_overlay = 101,
	column_overlay = 102,
	wreath_overlay = 103,
	lock_overlay = 104,
};

struct Look
{
	const char* layout = nullptr; // none: nothing to see
	std::string rest = "CommonShow";
	int z = plain_z;
	Overlay overlay = no_overlay;
	bool is_animal = false;
};

constexpr const char* animals[] = {
	"", "Gui17_20", "Gui17_21", "Gui17_22", "Gui17_23", "Gui17_24", "Gui17_25"};
constexpr const char* road_monsters[] = {
	"", "Element45.1", "Element45.2", "Element45.3", "Element45.4", "Element45.5", "Element45.6"};

std::string numbered(const char* name, int number)
{
	return name + std::to_string(number);
}

// What a plain piece carries decides; the first that it has holds.
Look lookOfPlain(const nodeInfo& piece, int colour)
{
	const std::string by_colour = numbered("Timeline", colour);
	if (piece.eggFlag)
		return {"Element54", by_colour, special_z};
	if (piece.tempItem)
		return {"Element07", by_colour};
	if (piece.isDisguise)
		return {"Element10", by_colour};
	const char* closing = piece.subState > 0 ? "Timeline2" : "Timeline1";
	switch (piece.subType)
	{
	case pTYPE_Element_Ball_Step:
		return {"Element14", by_colour};
	case pTYPE_Element_Bomb_Barrier:
		return {"Element13", by_colour};
	case pTYPE_Element_Rabbit:
		return {"Element27", "Timeline1"};
	case pType_Barrier_CNFill:
		return {road_monsters[colour], "Timeline1", carrier_z};
	case pType_Barrier_RewardCoin:
		return {"Element41", numbered("Gold", colour), carrier_z};
	case pTYPE_Element_Shell:
		return {"Element16", closing};
	case pTYPE_Element_Shell2:
		return {"Element16.2", closing};
	default:
		return {.layout = animals[colour], .is_animal = true};
	}
}

Look lookOf(const nodeInfo& piece)
{
	const int code = piece.iconIndex;
	const int colour = colourOf(code);
	const bool is_animal = colour >= 1 && colour <= pNormalMax_ICON;
	if (code >= 1 && code <= pNormalMax_ICON)
		return lookOfPlain(piece, code);
	if (CheckIs4RowUse(code) && is_animal)
		return {animals[colour], "StrengthenShowHX", special_z, row_overlay, true};
	if (CheckIs4ColUse(code) && is_animal)
		return {animals[colour], "StrengthenShowSX", special_z, column_overlay, true};
	if (CheckIsBendUse(code) && is_animal)
		return {animals[colour], "StrengthenShowZX", special_z, wreath_overlay, true};
	switch (code)
	{
	case TYPE_ELEMINATE_5:
		return {"Gui17_26", "CommonShow", special_z};
	case pBuffer_TYPE_Toy1:
		return {"Element05", "Item1"};
	case pTYPE_Element_Combinant:
		return {"Element28.1"};
	case pTYPE_Element_Combinant2:
		return {"Element28"};
	case pTYPE_Element_Crystal:
		return {"Element17", "Timeline1"};
	case pTYPE_Element_UFO:
		return {"Element24.1", "Timeline3"};
	case pTYPE_JUMP_MONSTER3:
		return {"Element06.2", "Timeline1", pTYPE_JUMP_MONSTER3};
	default:
		return {};
	}
}

// A stripe or a wreath lies over the animal and moves with it.
void PVEStrengthen1HX(Node& piece, Overlay overlay, int colour)
{
	constexpr int turtle = 4; // sits lower than the others
	Node* body = piece.member("body");
	if (!body)
		return;
	for (const int old : {row_overlay, column_overlay, wreath_overlay, lock_overlay})
		body->removeChildren(old);
	if (overlay == no_overlay)
		return;
	const bool wreath = overlay == wreath_overlay;
	const NodePtr look = getPreloadingResources(wreath ? "EffectB_04" : "EffectB_02", overlay_place);
	if (!wreath && colour == turtle)
		look->position.y -= 3;
	if (overlay == column_overlay)
		look->rotation = 90;
	look->play("StrengthenShow");
	body->addChild(look, 1, overlay);
}

void showNumber(Node& piece, int number)
{
	if (auto* label = piece.member<Label>("number"))
	{
		label->visible = number >= 0; // a ball out of an egg never runs out
		label->setNumber(number);
	}
}

// A ball in the colour of its animals, with the number of moves that it brings.
void showStepBall(Node& piece, const nodeInfo& cell)
{
	constexpr int first_frame = 13, least_moves = 2, most_moves = 5;
	if (auto* ball = piece.member<Sprite>("open"))
		ball->setFrame(numbered("Element06_",
			first_frame - 1 + colourOf(cell.iconIndex) +
				(std::clamp(cell.award, least_moves, most_moves) - least_moves) * pNormalMax_ICON));
	showNumber(piece, cell.subStep);
}

void dress(Node& piece, const nodeInfo& cell, const Look& look)
{
	if (look.is_animal)
		PVEStrengthen1HX(piece, look.overlay, colourOf(cell.iconIndex));
	switch (cell.subType)
	{
	case pTYPE_Element_Ball_Step:
		return showStepBall(piece, cell);
	case pTYPE_Element_Bomb_Barrier:
		return showNumber(piece, cell.subStep);
	case pType_Barrier_CNFill:
	case pType_Barrier_RewardCoin:
		return showNumber(piece, cell.RMCount + 1);
	}
	if (auto* item = piece.member<Sprite>("item"); item && cell.tempItem)
		item->setFrame(numbered("Item_", cell.tempItem % 100));
	if (auto* face = piece.member<Sprite>("face"); face && colourOf(cell.iconIndex) <= pNormalMax_ICON)
		face->setFrame(
			std::string("Animal") + static_cast<char>('A' + colourOf(cell.iconIndex) - 1) + "01_01");
}
}

bool playIfKnown(Node& node, std::string_view timeline)
{
	if (node.timelineLength(timeline) <= 0)
		return false;
	node.play(timeline);
	return true;
}

void showPieceAt(nodeInfo& cell, Point at)
{
	removePieceView(cell);
	Node* board = boardLayer();
	const Look look = board ? lookOf(cell) : Look{};
	if (!look.layout)
		return;
	const NodePtr piece = getPreloadingResources(look.layout, at);
	if (cell.subType == pType_Barrier_RewardCoin)
		piece->position.y -= coin_lower;
	dress(*piece, cell, look);
	piece->play(look.rest);
	piece->visible = PGameData.gameState != PGameStateTypeGameNone;
	board->addChild(piece, look.z);
	cell.node = piece;
	setPieceDepthTest(cell, cell.depthTest);
}

void createPVECrystalView(nodeInfo& cell)
{
	showPieceAt(cell, cellPoint(cell.cell()));
}

void removePieceView(nodeInfo& cell)
{
	if (Node* old = cell.node.get())
	{
		if (Node* rider = old->child(rider_tag); rider && boardLayer())
		{
			const Point place = rider->positionIn(*boardLayer());
			rider->moveTo(*boardLayer(), rider->z());
			rider->position = place;
		}
		old->remove();
	}
	cell.node = nullptr;
}

void setPieceDepthTest(nodeInfo& cell, bool on)
{
	if (Node* piece = cell.node.get())
	{
		piece->depth = on ? depth_of_pieces : 0;
		piece->depth_test = on;
	}
}

bool looksOutdated(const nodeInfo& cell)
{
	const Node* piece = cell.node.get();
	const char* layout = lookOf(cell).layout;
	return piece && layout && piece->name != layout;
}

void playNodeInfoResetAction(nodeInfo& cell)
{
	Node* piece = cell.node.get();
	if (!piece || cell.tempItem)
		return;
	piece->play(lookOf(cell).rest);
}

std::string exitTimeline(const nodeInfo& cell)
{
	const int code = cell.iconIndex;
	if (!CheckIs3Elements(code))
		return "CommonClear";
	if (cell.eggFlag)
		return numbered("Timeline", code) + "_Break";
	if (cell.isDisguise)
		return std::to_string(code) + "CommonClear";
	if (cell.subType == pTYPE_Element_Shell)
		return "CommonClear";
	if (cell.subType == pTYPE_Element_Rabbit)
		return "Timeline4";
	if (cell.subType == pType_Barrier_CNFill || cell.subType == pType_Barrier_RewardCoin)
		return "CommonClear";
	return cell.subType > 0 || cell.tempItem ? numbered("Timeline", code) + "over" : "CommonClear";
}

void revealPieces()
{
	constexpr float high = 300;
	constexpr float a_row_later = 0.045f;
	constexpr float a_column_later = 0.02f;
	constexpr float drop = 0.38f;
	if (!PGameData.combat)
		return;
	for (const Cell place : all_cells)
	{
		Node* piece = PGameData.combat->cells[place].node.get();
		if (!piece)
			continue;
		const Point rest = piece->position;
		piece->position.y += high;
		piece->visible = true;
		piece->opacity = 0;
		const float delay = a_row_later * static_cast<float>(place.row - 1) +
			a_column_later * static_cast<float>(place.col - 1);
		piece->run(sequence(wait(delay), together(fadeTo(0.12f, 1), easeIn(moveTo(drop, rest), 1.8f)),
			call([piece] { playIfKnown(*piece, "Drop1"); })));
	}
}
