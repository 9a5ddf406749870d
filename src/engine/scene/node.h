// Everything on the screen is a tree of nodes. A node has a place in its parent, a size, a look that its
// children share (visible, opacity), actions that move it, and, when it came from a layout, named timelines
// and members.
//
// Ownership: a parent owns its children. Other code that keeps a node for later keeps a Handle<Node>, which
// is null once the node was removed; pools and long-lived scenes keep a NodePtr.
#pragma once

#include "core/handle.h"
#include "core/lifetime.h"
#include "engine/geometry.h"

#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Action;
class Canvas;
class FrameCalls;
class Node;
class RunningAction;
class Timelines;
struct TouchHandler;

using NodePtr = std::shared_ptr<Node>;
using ActionPtr = std::unique_ptr<Action>;

constexpr int no_tag = -1;

class Node : public std::enable_shared_from_this<Node>
{
public:
	Node();
	virtual ~Node();
	Node(const Node&) = delete;
	Node& operator=(const Node&) = delete;

	// Place and look: plain fields, free to read (also in the middle of a flight) and to write.
	Point position;
	Point scale{1, 1};  // each axis of its own; negative mirrors
	Point squash{1, 1}; // a temporary stretch on top of `scale`, purely visual: no rule reads it
	float rotation = 0; // degrees, clockwise
	Point anchor; // the point of the box that stands on `position`: (0, 0) lower left, (0.5, 0.5) middle
	Size size;    // the box; children are placed from its lower left corner
	bool visible = true; // a hidden node hides its children and takes no touch
	float opacity = 1;   // 0 .. 1, shared by the children; 0 still takes touches
	Color color;         // tints this node's own picture
	int tag = no_tag;
	std::string name;

	// The board's view sets them, but nothing reads them today: only the z-order decides what lies on top.
	float depth = 0;
	bool depth_test = false;

	// --- the tree ---
	// Children are drawn by z-order, later ones above earlier ones; those below 0 lie behind the node's own
	// picture.
	void addChild(NodePtr child, int z = 0);
	void addChild(NodePtr child, int z, int child_tag);
	int z() const { return z_; }
	void setZ(int z);

	// Takes the node off for good: actions and timelines of the whole branch stop, steps that belong to its
	// nodes are dropped, handles read none. Adding it again later restarts nothing.
	void remove();
	void removeChildren();
	void removeChildren(int child_tag);

	// Reparents the node; its actions go on. It stays where it is on the screen only if the caller sets its
	// position (see `convertTo`).
	void moveTo(Node& new_parent, int z = 0);

	Node* parent() const { return parent_; }
	const std::vector<NodePtr>& children() const; // in the order in which they are drawn
	Node* child(int child_tag) const;             // the first child with this tag, or none
	template <class T>
	T* child(int child_tag) const
	{
		return dynamic_cast<T*>(child(child_tag));
	}
	// The node at the end of a path of tags: `path({1, 2})` is child 2 of child 1.
	Node* path(std::initializer_list<int> tags) const;

	bool isRunning() const { return running_; } // part of the scene that is on the screen
	bool isShown() const;                       // visible, and so are all parents

	// --- places ---
	Transform toParent() const;
	Transform toScreen() const; // also for nodes that are hidden or on no screen
	Point convertTo(const Node& other, Point local) const;
	Point positionIn(const Node& other) const; // where `position` lies in another node's space
	bool contains(Point screen) const;         // is this screen point inside the node's box?

	// --- actions (actions.h) ---
	void run(ActionPtr action, int action_tag = no_tag);
	void stopActions();
	void stopActions(int action_tag);
	bool isActing() const;

	// --- timelines and members of a layout (layout.h) ---
	// Plays a named timeline from its start in place of the running one. `on_end` comes exactly once, also
	// when there is no such timeline or it is empty; it is dropped when another timeline takes over.
	void play(std::string_view timeline, std::function<void()> on_end = {});
	float timelineLength(std::string_view timeline) const; // seconds, 0 when absent
	const std::string& timelinePlaying() const;            // "" when none runs
	void stopTimeline();
	// Gives this node the timelines of another node with the same structure: so a generic piece takes the
	// look of a colour.
	void takeTimelines(const Node& model);
	Node* member(std::string_view member_name) const; // a node that the layout names, anywhere in its tree
	template <class T>
	T* member(std::string_view member_name) const
	{
		return dynamic_cast<T*>(member(member_name));
	}

	// --- touch (touch.h) ---
	void setTouch(TouchHandler handler);
	const TouchHandler* touch() const { return touch_.get(); }
	bool touchable = true; // false: this node and all below it take no touch

	// --- life ---
	// Enter comes when the node becomes part of the shown scene, again after a pushed scene was popped; exit
	// when it leaves, also when its whole scene is replaced.
	std::function<void()> on_enter;
	std::function<void()> on_exit;

	// Steps and handles that belong to this node.
	const Lifetime& lifetime() const { return lifetime_; }
	// For pools: drops the steps and handles that belonged to the node's last use.
	void beginNewLife();
	// For a popup that has begun to close: the same for this node alone. Its children and actions go on.
	void endLifetime() { lifetime_.renew(); }

	// --- for the engine ---
	virtual void draw(Canvas&) const {}                    // the node's own picture, in its own space
	virtual void drawTree(Canvas& canvas) const;           // the picture and the children
	virtual bool letsTouchIn(Point) const { return true; } // false: neither the node nor its children see it

	// A node that moves by itself (a list, a burst) calls `everyFrame(true)`. Then `advance` is called once a
	// frame while the node is on the screen, with the seconds since the last call: more than a frame when
	// frames were skipped. `secondsToEvent` tells for how long only the picture will change.
	void everyFrame(bool on);
	virtual void advance(double) {}
	virtual double secondsToEvent() const { return std::numeric_limits<double>::infinity(); }

	Timelines& timelines(); // made when there are none yet

	void enter();
	void exit();
	void leaveScene(); // the scene was replaced: its branch exits and its actions end

protected:
	virtual void entered() {}
	virtual void exited() {}

	std::unique_ptr<TouchHandler> touch_;

private:
	friend class Timelines;
	friend class RunningAction;

	void insertSorted(NodePtr child);
	NodePtr takeOut(); // out of the parent's children, and does nothing else
	void endAll();     // actions, timelines and lifetimes of the branch
	void forget(RunningAction& action);
	void showPresent() const;
	Node* findMember(std::string_view member_name) const;
	bool isAbove(const Node& other) const;

	Node* parent_ = nullptr;
	int z_ = 0;
	bool running_ = false;
	std::vector<NodePtr> children_; // by z, then by arrival
	std::vector<std::shared_ptr<RunningAction>> actions_;
	std::shared_ptr<FrameCalls> frame_calls_;
	std::unique_ptr<Timelines> timelines_;
	Lifetime lifetime_;
};

NodePtr makeNode(Point position = {});
