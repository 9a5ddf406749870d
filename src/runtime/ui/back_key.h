// The back key closes what lies on top: the newest dialog, else a panel of the map or of the battle screen.
// With nothing open it offers to leave the game.
#pragma once

#include "core/callback_slot.h"
#include "engine/scene/node.h"

#include <functional>
#include <vector>

// The close functions of the open dialogs, the newest last. An entry counts only while its dialog is on the
// screen, and is dropped with the dialog.
class BackKeyStack
{
public:
	void push(Node& dialog, std::function<void()> close);
	void remove(const Node& dialog); // as the dialog begins to close, so that the key reaches what lies below
	bool press();                    // false when no dialog is open

private:
	struct Entry
	{
		Handle<Node> dialog;
		std::function<void()> close;
	};
	std::vector<Entry> entries_;
};

// The back key's function for one state of a screen. A press empties the slot, and so does the end of
// its owner node.
class BackKeySlot
{
public:
	void set(Node& owner, std::function<void()> function);
	void clear();
	bool isSet() const;
	void press();

private:
	Handle<Node> owner_;
	std::function<void()> function_;
};

inline BackKeyStack KeyCodeBack;
inline BackKeySlot StarKeyCodeBack;   // the map's star panel
inline BackKeySlot Gui27KeyCodeBack;  // the map's level panel
inline BackKeySlot Gui17KeyCodeBack1; // opens the pause menu
inline BackKeySlot Gui17KeyCodeBack2; // closes it
inline BackKeySlot Gui17KeyCodeBack3; // closes the offer over the battle screen

extern bool isEnterGameScene; // the login screen was there once: before, the key does nothing

enum class BackKey
{
	handled,
	leave_to_phone
};
BackKey OnKeyCodeBack();

void loadBackKey(); // the module's load: declares its names, empties all slots
