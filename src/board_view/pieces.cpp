#include "board_view/pieces.h"

#include "board/view.h"
#include "board_view/obstacles/looks.h"
#include "board_view/places.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/level.h"

#include <algorithm>

namespace
{
constexpr int special_z = 0;
constexpr int rider_z = 47;
constexpr float depth_of_pieces = -0.2f;
constexpr Point overlay_place{0, 15}; // from the feet, on which a piece stands

enum Overlay
{
	row_overlay = 101,
	column_overlay = 102,
	wreath_overlay = 103,
};

constexpr const char* animals[] = {
	"", "Gui17_20", "Gui17_21", "Gui17_22", "Gui17_23", "Gui17_24", "Gui17_25"};

// A stripe or a wreath lies over the animal and moves with it.
void PVEStrengthen1HX(Node& piece, const nodeInfo& cell)
{
	constexpr int turtle = 4; // sits lower than the others
	Node* body = piece.member("body");
	if (!body)
		return;
	const bool wreath = CheckIsBendUse(cell.iconIndex), column = CheckIs4ColUse(cell.iconIndex);
	const NodePtr look = getPreloadingResources(wreath ? "EffectB_04" : "EffectB_02", overlay_place);
	if (!wreath && colourOf(cell.iconIndex) == turtle)
		look->position.y -= 3;
	if (column)
		look->rotation = 90;
	look->play("StrengthenShow");
	body->addChild(look, 1, wreath ? wreath_overlay : column ? column_overlay : row_overlay);
}

void showEgg(Node& piece, const nodeInfo& cell)
{
	showFrame(piece, "open", numbered("Egg_", cell.iconIndex));
}

void showHeldBooster(Node& piece, const nodeInfo& cell)
{
	showAnimal(piece, cell);
	showFrame(piece, "item", numbered("Item_", cell.tempItem % 100));
}

PieceLook plainPiece(const nodeInfo& piece)
{
	const int colour = piece.iconIndex;
	if (piece.eggFlag)
		return {.layout = "Element54",
			.rest = timelineNumber(colour),
			.exit = timelineNumber(colour, "_Break"),
			.z = special_z,
			.dress = showEgg};
	if (piece.tempItem)
		return {.layout = "Element07",
			.rest = timelineNumber(colour),
			.exit = timelineNumber(colour, "over"),
			.dress = showHeldBooster};
	return {.layout = animals[colour]};
}

PieceLook specialPiece(int code)
{
	const char* rest = CheckIs4RowUse(code) ? "StrengthenShowHX"
		: CheckIs4ColUse(code)              ? "StrengthenShowSX"
											: "StrengthenShowZX";
	return {.layout = animals[colourOf(code)], .rest = rest, .z = special_z, .dress = PVEStrengthen1HX};
}

// On the cell's piece, or left on the board when the piece's picture went.
Node* riderOf(const nodeInfo& cell)
{
	if (cell.node)
		return cell.node->child(rider_tag);
	const LayerPtr layer =
		PGameData.combat ? PGameData.combat->buffData.getIsExist(cell.cell().key(), riders) : nullptr;
	Node* rider = layer ? layer->node.get() : nullptr;
	return rider && rider->tag == rider_tag && rider->parent() == boardLayer() ? rider : nullptr;
}
}

PieceLook everydayPiece(const nodeInfo& piece)
{
	const int code = piece.iconIndex;
	const bool is_animal = colourOf(code) >= 1 && colourOf(code) <= pNormalMax_ICON;
	if (is_animal && code <= pNormalMax_ICON)
		return plainPiece(piece);
	if (is_animal && (CheckIsStripe(code) || CheckIsBendUse(code)))
		return specialPiece(code);
	switch (code)
	{
	case TYPE_ELEMINATE_5:
		return {.layout = "Gui17_26", .z = special_z};
	case pBuffer_TYPE_Toy1:
		return {.layout = "Element05", .rest = "Item1"};
	case pTYPE_Element_Combinant:
		return {.layout = "Element28.1"};
	case pTYPE_Element_Combinant2:
		return {.layout = "Element28"};
	default:
		return {};
	}
}

std::string numbered(const char* name, int number, const char* after)
{
	return name + std::to_string(number) + after;
}

std::string timelineNumber(int number, const char* after)
{
	return numbered("Timeline", number, after);
}

std::string animalFrame(int colour)
{
	return std::string("Animal") + static_cast<char>('A' + colour - 1) + "01_01";
}

void showFrame(Node& node, const char* member, const std::string& frame)
{
	if (auto* picture = node.member<Sprite>(member))
		picture->setFrame(frame);
}

void showNumber(Node& piece, int number)
{
	if (auto* label = piece.member<Label>("number"))
	{
		label->visible = number >= 0;
		label->setNumber(number);
	}
	if (Node* badge = piece.member("badge"))
		badge->visible = number >= 0;
}

void showAnimal(Node& piece, const nodeInfo& cell)
{
	showFrame(piece, "open", animalFrame(cell.iconIndex));
}

void seatRider(Node& rider, Node& piece)
{
	rider.moveTo(piece, rider_z);
	rider.tag = rider_tag;
	rider.position = {};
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
	Node* board = boardLayer();
	Node* rider = board ? riderOf(cell) : nullptr;
	removePieceView(cell);
	if (!board)
		return;
	const PieceLook look = pieceLook(cell);
	if (!look.layout)
		return;
	const NodePtr piece = getPreloadingResources(look.layout, at + look.offset);
	if (look.dress)
		look.dress(*piece, cell);
	piece->play(look.rest);
	piece->visible = PGameData.gameState != PGameStateTypeGameNone;
	board->addChild(piece, look.z);
	cell.node = piece;
	showUnlessBuried(cell);
	if (rider)
		seatRider(*rider, *piece);
	setPieceDepthTest(cell, cell.depthTest);
}

bool isBuried(const pbufferData& store, Cell cell)
{
	return std::ranges::any_of(store.getBarrierBykey(cell.key()),
		[](const LayerPtr& layer) { return layerLook(layer->value).hides_piece; });
}

void showUnlessBuried(nodeInfo& cell)
{
	if (cell.node && PGameData.combat && PGameData.gameState != PGameStateTypeGameNone)
		cell.node->visible = !isBuried(PGameData.combat->buffData, cell.cell());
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
	const char* layout = pieceLook(cell).layout;
	return piece && layout && piece->name != layout;
}

void playNodeInfoResetAction(nodeInfo& cell)
{
	Node* piece = cell.node.get();
	if (!piece || cell.tempItem)
		return;
	piece->play(pieceLook(cell).rest);
}

void gesture(const nodeInfo& cell, std::string_view timeline)
{
	Node* piece = cell.node.get();
	if (piece && piece->timelineLength(timeline) > 0)
		piece->play(timeline, [piece, rest = pieceLook(cell).rest] { piece->play(rest); });
}
