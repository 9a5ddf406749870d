// The one way to open a popup. It lies above what is open and below what opens later, whichever module opens
// it; nothing behind it can be touched, and the back key closes it. It is removed with its parent and with
// its scene.
//
// A `Popup` is a handle: it is empty once the popup closes or is gone, and filling an empty one does nothing.
// What is bound to its lifetime (steps, callback slots) ends as it begins to close; what is bound to an empty one
// never runs.
#pragma once

#include "engine/scene/node.h"
#include "engine/scene/touch.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

constexpr Point middle_of_screen{160, 240};
constexpr int above_popups = 501; // a depth on the screen's root: for what flies over them

Node* rootLayer(); // of the scene on the screen; none before the first

struct PopupOptions
{
	enum class Height
	{
		popups,
		overlays, // the game waits: over all popups, also over later ones. Only toasts lie higher
	};

	Node* parent = nullptr; // the node that owns the popup; null: the screen
	Point at = middle_of_screen;
	// The timeline that brings it in; "" for none. A layout without an "open" or "close" of its own gets the
	// usual ones: its member "veil" fades, its member "panel" springs.
	std::string_view opening = "open";
	bool blocker = true;
	bool backKey = true;
	std::function<void()> onClose{}; // the back key calls this in place of `close`
	TouchHandler touch{};            // the blocker's own: for popups that go on at any tap
	Height height = Height::popups;
};

class Popup
{
public:
	// Removes the popup that this handle held before.
	void open(std::string_view layout, PopupOptions options = {});
	void open(NodePtr content, PopupOptions options = {}); // something that is no layout: a lesson's mask

	// Plays the closing timeline, ignoring touches and the back key. `then` is called when the popup is gone,
	// unless its scene ends first.
	void close(std::function<void()> then = {}, std::string_view closing = "close");
	void remove(); // at once

	bool isOpen() const;
	bool isClosing() const { return layer_ && !content_; } // `close` still plays
	explicit operator bool() const { return isOpen(); }

	Node* get() const { return isOpen() ? content_.get() : nullptr; } // the layout's root
	Node* operator->() const { return get(); }
	Node& operator*() const { return *get(); }
	Node* layer() const { return isOpen() ? layer_.get() : nullptr; } // holds it, in the screen's points
	const Lifetime& lifetime() const { return isOpen() ? content_->lifetime() : endedLifetime(); }

	// Members by name; "price/amount" is the member `amount` of the member `price`.
	// A wrong name fails a test.
	Node* member(std::string_view name) const;
	template <class T>
	T* member(std::string_view name) const
	{
		return dynamic_cast<T*>(member(name));
	}
	void setText(std::string_view name, std::string words) const;
	void setNumber(std::string_view name, long long number) const;
	void setPicture(std::string_view name, std::string_view frame) const;
	void setPercent(std::string_view name, float percent) const;
	void show(std::string_view name, bool shown = true) const;
	void enable(std::string_view name, bool enabled = true) const; // a button or a menu

private:
	Handle<Node> layer_;
	Handle<Node> content_;
};

// The same for rows, cells and other nodes that are no popups.
Node* memberOf(const Node& root, std::string_view name);
void setText(const Node& root, std::string_view name, std::string words);
void setNumber(const Node& root, std::string_view name, long long number);
void setPicture(const Node& root, std::string_view name, std::string_view frame);
void show(const Node& root, std::string_view name, bool shown = true);
