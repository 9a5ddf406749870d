#include "runtime/ui/back_key.h"

#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/account.h"
#include "runtime/screens/level.h"
#include "runtime/screens/payments.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/tutorial.h"
#include "runtime/state/map_table.h"
#include "runtime/ui/exit_dialog.h"

#include <utility>

bool isEnterGameScene = false;

namespace
{
constexpr int last_level_without_ad = 1040;

// On the publishing platform the phone asks whether to leave, except in two shops.
bool leavesThroughOwnDialog()
{
	constexpr int channel = GET_CHANNEL_PACKAGE();
	return GetChannel() != Channel_Tovin || channel == CHANNEL_PACKAGE_SELFEXIT1 ||
		channel == CHANNEL_PACKAGE_SELFEXIT2;
}
}

void BackKeyStack::push(Node& dialog, std::function<void()> close)
{
	remove(dialog);
	entries_.push_back({&dialog, std::move(close)});
}

void BackKeyStack::remove(const Node& dialog)
{
	std::erase_if(
		entries_, [&dialog](const Entry& entry) { return !entry.dialog || entry.dialog.get() == &dialog; });
}

bool BackKeyStack::press()
{
	for (std::size_t i = entries_.size(); i-- > 0;)
		if (const Entry entry = entries_[i]; entry.dialog && entry.dialog->isRunning())
		{
			entry.close();
			return true;
		}
	return false;
}

void BackKeySlot::set(Node& owner, std::function<void()> function)
{
	owner_ = &owner;
	function_ = std::move(function);
}

void BackKeySlot::clear()
{
	*this = {};
}

bool BackKeySlot::isSet() const
{
	return function_ && owner_ && owner_->isRunning();
}

// Emptied first: a function that could not act sets it anew.
void BackKeySlot::press()
{
	const std::function<void()> function = function_;
	clear();
	function();
}

BackKey OnKeyCodeBack()
{
	const bool is_silent = StopShowCloseTip() && !isCashDeskOpen() && !isVideoPlaying();
	if (!isEnterGameScene || is_silent || KeyCodeBack.press())
		return BackKey::handled;
	if (StarKeyCodeBack.isSet())
	{
		StarKeyCodeBack.press();
		return BackKey::handled;
	}
	if (Gui27KeyCodeBack.isSet())
	{
		if (!checkIsRookieStep())
			Gui27KeyCodeBack.press();
		return BackKey::handled;
	}
	if (gui27_Table.moduleLayer) // a level's panel is still opening, or its level begins
		return BackKey::handled;
	for (BackKeySlot* slot : {&Gui17KeyCodeBack3, &Gui17KeyCodeBack1, &Gui17KeyCodeBack2})
		if (slot->isSet())
		{
			if (PVECheckCanTouch() && !checkIsRookieStep())
				slot->press();
			return BackKey::handled;
		}
	// A level's panel is still opening, and its lesson would come to lie on top of the exit dialog.
	const bool lesson_is_due = gui27_Table.rookieModuleLayer && gui27_Table.rookieModuleLayer->isRunning();
	if (lesson_is_due || checkIsRookieStep())
		return BackKey::handled;
	if (leavesThroughOwnDialog())
	{
		CloseGameTip();
		return BackKey::handled;
	}
	if (getFirstMaxMapID() > last_level_without_ad)
		showAdBetweenScreens();
	return BackKey::leave_to_phone;
}

void loadBackKey()
{
	KeyCodeBack = {};
	for (BackKeySlot* slot :
		{&StarKeyCodeBack, &Gui27KeyCodeBack, &Gui17KeyCodeBack1, &Gui17KeyCodeBack2, &Gui17KeyCodeBack3})
		slot->clear();
	isEnterGameScene = false;
	loadExitDialog();
}
