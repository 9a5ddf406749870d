#include "tutorial/mask.h"

#include "board/attempt.h"
#include "board/board.h"
#include "board_view/finger.h"
#include "board_view/places.h"
#include "engine/draw/canvas.h"
#include "engine/scene/actions.h"
#include "engine/scene/scenes.h"
#include "engine/scene/widgets.h"
#include "runtime/screens/tutorial.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/screen_fit.h"

#include <algorithm>
#include <utility>

namespace
{
constexpr int mask_tag = 917;
constexpr float guideMaskAlpha = 150 / 255.0f;
constexpr int swelling_tag = 918; // of the action
constexpr int fading_tag = 919;   // the same
constexpr float swollen = 1.1f;
constexpr float half_a_swell = 0.5f;
constexpr int below_veil = -1;
constexpr int above_veil = 1;
constexpr int pieces_z = 2;
constexpr float after_others = 0.25f; // s, hardly seen at first
constexpr float gate_rim = 1.5f;      // a touch on the very edge might mean the next cell

// Stands on the mask as a parent stands on the screen: what is lifted from there keeps its coordinates.
struct StandIn
{
	Handle<Node> parent;
	Handle<Node> node;
};

// A second picture of a lifted node, drawn where its place on the screen is. A node passes the veil within one
// frame, up or down; its image stays on the other side and fades, so that its light changes softly.
class Image : public Node
{
public:
	Image(Node& lifted, Node& home) : lifted_(&lifted), home_(&home) {}

	void draw(Canvas& canvas) const override
	{
		if (!lifted_ || !home_ || !lifted_->isShown())
			return;
		float seen = 1;
		for (const Node* above = home_.get(); above; above = above->parent())
			seen *= above->opacity;
		canvas.push(toScreen().inverse() * home_->toScreen(), seen);
		lifted_->drawTree(canvas);
		canvas.pop();
	}

private:
	Handle<Node> lifted_;
	Handle<Node> home_; // its parent on the screen
};

struct MaskState
{
	Popup popup;        // takes the touches
	Handle<Node> layer; // directly above it: all that is seen
	Handle<Node> veil;
	Handle<Node> pieces;
	std::vector<StandIn> stand_ins;
	std::vector<std::function<void()>> undo;
	std::optional<TaughtMove> gate;
};
MaskState mask;

bool isInGate(Point on_screen)
{
	const Node* board = boardLayer();
	if (!mask.gate || !board)
		return false;
	const Rect one = touchArea(mask.gate->from), other = touchArea(mask.gate->to());
	const Rect both{std::min(one.x, other.x) + gate_rim, std::min(one.y, other.y) + gate_rim,
		std::abs(one.x - other.x) + one.width - 2 * gate_rim,
		std::abs(one.y - other.y) + one.height - 2 * gate_rim};
	return both.contains(board->toScreen().inverse()(on_screen));
}

// Follows every touch without keeping it, and takes it from the board when it strays.
TouchHandler gateKeeper(Node& keeper, std::function<void()> touched)
{
	return {.priority = popup_priority,
		.swallow = false,
		.began =
			[touched = std::move(touched)](const Touch&)
		{
			touched();
			return true;
		},
		.moved =
			[&keeper](const Touch& touch)
		{
			if (!isInGate(touch.at))
				takeTouchOver(touch, keeper);
		}};
}

NodePtr makeVeil()
{
	const float margin = tallScreenMargin() + 1;
	const auto veil = std::make_shared<ColorLayer>(
		Color{0, 0, 0}, guideMaskAlpha, Size{2 * middle_of_screen.x, 2 * (middle_of_screen.y + margin)});
	veil->anchor = {0.5f, 0.5f};
	veil->position = middle_of_screen;
	veil->opacity = 0;
	return veil;
}

bool liesOn(const Node* node, const Node* ground)
{
	while (node && node != ground)
		node = node->parent();
	return node != nullptr;
}

Node& standInFor(Node& parent)
{
	for (const StandIn& known : mask.stand_ins)
		if (known.parent.get() == &parent)
			return *known.node;
	const Transform place = mask.pieces->toScreen().inverse() * parent.toScreen();
	const NodePtr node = makeNode({place.tx, place.ty});
	node->scale = {place.a, place.d};
	node->opacity = 1 - mask.veil->opacity;
	node->run(easeOut(fadeTo(mask_fades, 1)), fading_tag);
	mask.pieces->addChild(node);
	mask.stand_ins.push_back({&parent, node});
	return *node;
}

void leaveImage(Node& lifted, int side, float opacity)
{
	const auto image = std::make_shared<Image>(lifted, *lifted.parent());
	image->opacity = opacity;
	image->run(sequence(easeIn(fadeTo(mask_fades, 0)), removeNode()));
	mask.layer->addChild(image, side);
}

void putBack(const StandIn& stand_in)
{
	if (!stand_in.parent || !stand_in.node)
		return;
	for (const NodePtr& lifted : std::vector(stand_in.node->children()))
	{
		lifted->moveTo(*stand_in.parent, lifted->z());
		leaveImage(*lifted, above_veil, stand_in.node->opacity);
	}
}

void fadeAway(Node& shown)
{
	fadeOut(shown);
	shown.run(sequence(wait(mask_fades), removeNode()), fading_tag);
}

// The lesson is over, and only the eye still sees it. What was lifted stays light until the veil has gone.
void letFade(const MaskState& old)
{
	old.pieces->endLifetime(); // nothing waits for an answer to this lesson any more
	for (const NodePtr& part : old.layer->children())
		if (part->z() == above_veil)
			part->stopActions();
	Node& layer = *old.layer;
	if (!layer.isRunning())
		return layer.remove();
	layer.touchable = false;
	layer.on_exit = [&layer] { layer.remove(); }; // nothing of it waits on a screen that is left
	layer.run(sequence(wait(mask_fades), removeNode()));
}
}

void layMask(std::function<void()> touched, std::function<void()> left)
{
	if (checkIsRookieStep())
		return;
	removeMask();
	const NodePtr keeper = makeNode(), layer = makeNode(), veil = makeVeil(), pieces = makeNode();
	keeper->setTouch(gateKeeper(*keeper, std::move(touched)));
	keeper->on_exit = [left = std::move(left)]
	{
		const bool only_covered = pushedScenes() > 0;
		if (only_covered || !mask.pieces)
			return;
		removeAllGuidePieces();
		mask.layer->remove();
		left();
	};
	mask.popup.open(keeper, {.backKey = false, .touch = {.covers = [](Point at) { return !isInGate(at); }}});
	keeper->tag = mask_tag;
	layer->addChild(veil);
	layer->addChild(pieces, pieces_z);
	rootLayer()->addChild(layer, mask.popup.layer()->z());
	mask.layer = layer;
	mask.veil = veil;
	mask.pieces = pieces;
}

void removeMask()
{
	removeAllGuidePieces();
	dimMask(false);
	MaskState old = std::exchange(mask, {});
	old.popup.remove();
	if (old.layer)
		letFade(old);
}

void dimMask(bool dim, float seconds)
{
	if (!mask.veil)
		return;
	mask.veil->stopActions();
	mask.veil->run(easeOut(fadeTo(seconds, dim ? 1 : 0)));
}

// With the veil. If that is dark already, the old words are still fading, and new ones come a little later.
void fadeIn(Node& shown)
{
	const bool is_dark = mask.veil && mask.veil->opacity > 0.5f;
	shown.touchable = true;
	shown.stopActions(fading_tag);
	shown.run(is_dark ? easeIn(fadeTo(after_others, 1), 3) : easeOut(fadeTo(mask_fades, 1)), fading_tag);
}

void fadeOut(Node& shown)
{
	shown.touchable = false;
	shown.stopActions(fading_tag);
	shown.run(easeInOut(fadeTo(mask_fades, 0)), fading_tag);
}

bool checkIsRookieStep()
{
	return mask.popup && mask.popup->isRunning();
}

Node* guideRootLayer()
{
	return mask.popup ? mask.pieces.get() : nullptr;
}

void removeAllGuidePieces()
{
	disableTouchRect();
	for (const auto& undo : std::exchange(mask.undo, {}))
		undo();
	for (const StandIn& stand_in : std::exchange(mask.stand_ins, {}))
		putBack(stand_in);
	if (mask.pieces)
		for (const NodePtr& piece : mask.pieces->children())
			fadeAway(*piece);
}

void setTouchRect(TaughtMove move)
{
	mask.gate = move;
}

void disableTouchRect()
{
	mask.gate.reset();
}

std::optional<TaughtMove> taughtMove()
{
	return mask.gate;
}

Point liftNode(Node& node)
{
	if (!guideRootLayer() || !node.parent())
		return node.position;
	if (!liesOn(&node, mask.pieces.get()))
	{
		leaveImage(node, below_veil, mask.veil->opacity);
		node.moveTo(standInFor(*node.parent()), node.z());
	}
	return node.positionIn(*mask.pieces);
}

Point liftToPress(Node& node)
{
	const Point place = liftNode(node);
	const Point own_scale = node.scale;
	node.run(repeatForever(sequence(easeInOut(scaleTo(half_a_swell, own_scale * swollen)),
				 easeInOut(scaleTo(half_a_swell, own_scale)))),
		swelling_tag);
	whenStepEnds(
		[lifted = Handle<Node>(&node), own_scale]
		{
			if (!lifted)
				return;
			lifted->stopActions(swelling_tag); // no other: the press that ends the step still lets go
			lifted->scale = own_scale;
		});
	return place;
}

Point moveOutNodeRowCol(Cell cell)
{
	if (Node* piece = PGameData.combat ? PGameData.combat->cells[cell].node.get() : nullptr)
		liftNode(*piece);
	return cellOnMask(cell);
}

std::optional<Point> moveOutBuffNode(Cell cell, int code)
{
	const LayerPtr layer =
		PGameData.combat ? PGameData.combat->buffData.getIsExist(cell.key(), code) : nullptr;
	if (!layer)
		return {};
	for (Node* part : {layer->node.get(), layer->node2.get()})
		if (part)
			liftNode(*part);
	return cellOnMask(cell);
}

Point cellOnMask(Cell cell)
{
	return mask.pieces ? cellPointOn(*mask.pieces, cell) : cellPoint(cell);
}

void whenStepEnds(std::function<void()> undo)
{
	mask.undo.push_back(std::move(undo));
}

void sleepDuringStep(Node& node)
{
	whenStepEnds(
		[sleeper = Handle<Node>(&node), was = std::exchange(node.touchable, false)]
		{
			if (sleeper)
				sleeper->touchable = was;
		});
}

Point liftNode2(Node& node)
{
	return liftNode(node);
}

void cutMaskHole(const Rect& hole)
{
	if (!guideRootLayer())
		return;
	mask.veil->stopActions();
	mask.veil->opacity = 0;
	const float width = 2 * middle_of_screen.x;
	const float bottom = -tallScreenMargin(), top = 2 * middle_of_screen.y + tallScreenMargin();
	const float right = hole.x + hole.width, above = hole.y + hole.height;
	for (const Rect& side :
		{Rect{0, bottom, hole.x, top - bottom}, Rect{right, bottom, width - right, top - bottom},
			Rect{hole.x, above, hole.width, top - above}, Rect{hole.x, bottom, hole.width, hole.y - bottom}})
	{
		const auto shade =
			std::make_shared<ColorLayer>(Color{0, 0, 0}, guideMaskAlpha, Size{side.width, side.height});
		shade->anchor = {0, 0};
		shade->position = {side.x, side.y};
		mask.pieces->addChild(shade, -1);
	}
}

void deletekAllNodes()
{
	std::erase_if(mask.stand_ins, [](const StandIn& one) { return liesOn(one.parent.get(), boardLayer()); });
}
