#include "rewards/calendar_cells.h"

#include "engine/scene/actions.h"
#include "rules/shop/items.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"

#include <algorithm>
#include <array>

namespace
{
constexpr int cells_in_a_row = 5;
constexpr int rows_near_the_title = 2;
constexpr int days_for_a_larger_heap = 6;
constexpr float pulse_seconds = 0.5f;
constexpr float pulse_size = 1.1f;

constexpr float tip_seconds = 10;
constexpr float tip_pops_in = 0.2f;
constexpr float tip_shrinks = 0.1f;
constexpr float tip_above_prize = 48;
constexpr float tip_below_prize = 56; // the amount lies between them
constexpr float tail_below_tip = 34;
constexpr float tip_narrowest = 170; // its words need that much
constexpr float tip_margin = 8;
constexpr float tip_room = 216;
constexpr float calendar_width = 250;
constexpr float widest_tip_step = 44;

constexpr int text_yours_next_time = 1305;
constexpr int text_sign_in = 1306;
constexpr int text_more_times = 1307;

// All are drawn for one frame, so a few coins would look tiny beside a full bowl.
void showHeap(const Node& cell, int heap)
{
	constexpr std::array sizes = {0.62f, 0.48f, 0.42f, 0.38f, 0.38f};
	setPicture(cell, "heap", "Coin_heap_" + std::to_string(1 + heap));
	const float size = sizes[static_cast<std::size_t>(heap)];
	memberOf(cell, "heap")->scale = {size, size};
}

void showPicture(const Node& cell, int ordinal)
{
	const bool is_gift = isMilestone(ordinal);
	show(cell, "gift", is_gift);
	show(cell, "heap", !is_gift);
	if (is_gift)
		setPicture(cell, "gift", "Calendar_gift_" + std::to_string(ordinal));
	else
		showHeap(cell, (ordinal - 1) / days_for_a_larger_heap);
}

bool beginsASale(const Reward& reward)
{
	return std::ranges::any_of(reward.items, isLimitTimeDiscountWithDataId, &ItemCount::id);
}

void addPrize(Node& row, std::string_view picture, const std::string& count)
{
	const NodePtr prize = getLayoutNode("Calendar_prize");
	setPicture(*prize, "icon", picture);
	setText(*prize, "count", count);
	row.addChild(prize);
}

// Returns the width that they take.
float showPrizes(Node& row, const Reward& reward)
{
	row.removeChildren();
	addPrize(row, "Item16", getCommaNumberString(reward.money));
	if (reward.gold > 0)
		addPrize(row, "Item15", getCommaNumberString(reward.gold));
	for (const ItemCount& item : reward.items)
		if (!isLimitTimeDiscountWithDataId(item.id))
			addPrize(row, itemInfo(item.id)->Icon, "x" + std::to_string(item.count));

	const auto count = static_cast<float>(row.children().size());
	const float step = std::min(widest_tip_step, tip_room / count);
	float x = -step * (count - 1) / 2;
	for (const NodePtr& prize : row.children())
	{
		prize->position.x = x;
		x += step;
	}
	return step * count;
}

ActionPtr shrinkAway()
{
	return sequence(easeIn(scaleTo(tip_shrinks, 0)), hide());
}
}

Node& calendarCell(const Popup& calendar, int ordinal)
{
	const int place = ordinal - 1;
	return *calendar.member("cells")->path({1 + place / cells_in_a_row, 1 + place % cells_in_a_row});
}

Point placeOfPrize(const Popup& calendar, int ordinal, const Node& space)
{
	return memberOf(calendarCell(calendar, ordinal), "pulse")->positionIn(space);
}

void fillCells(const Popup& calendar)
{
	for (int ordinal = 1; ordinal <= days_of_a_round; ++ordinal)
	{
		const Node& cell = calendarCell(calendar, ordinal);
		const Reward reward = rewardOfDay(ordinal);
		memberOf(cell, "button")->tag = ordinal;
		setNumber(cell, "number", ordinal);
		showPicture(cell, ordinal);
		setText(cell, "amount", getCommaNumberString(reward.money));
		show(cell, "amount", !isMilestone(ordinal));
		show(cell, "golden", isMilestone(ordinal));
		show(cell, "sale", beginsASale(reward));
	}
}

void markCells(const Popup& calendar, const SignInRound& round)
{
	for (int ordinal = 1; ordinal <= days_of_a_round; ++ordinal)
	{
		Node& cell = calendarCell(calendar, ordinal);
		playUnlessPlaying(cell, "Default Timeline"); // a prize that faded under its stamp is whole again
		show(cell, "signed", ordinal <= round.count);
		show(cell, "prize", ordinal > round.count);
		show(cell, "claim", ordinal == round.count + 1 && !round.signed_today);
	}
}

void fadeUnderStamp(const Popup& calendar, int ordinal)
{
	Node& cell = calendarCell(calendar, ordinal);
	show(cell, "signed", true);
	cell.play("stamped");
}

// The cell that can be claimed now shines already.
void pulseNextMilestone(const Popup& calendar, const SignInRound& round)
{
	for (int ordinal = round.count + (round.signed_today ? 1 : 2); ordinal <= days_of_a_round; ++ordinal)
	{
		if (!isMilestone(ordinal))
			continue;
		Node& prize = *memberOf(calendarCell(calendar, ordinal), "pulse");
		prize.stopActions();
		prize.run(
			sequence(easeInOut(scaleTo(pulse_seconds, pulse_size)), easeInOut(scaleTo(pulse_seconds, 1))));
		return;
	}
}

void showCellTip(const Popup& calendar, int ordinal, const SignInRound& round)
{
	if (!calendar || ordinal <= round.count || ordinal > days_of_a_round)
		return;
	const int away = ordinal - round.count;
	calendar.setText("tip/words",
		away == 1 ? text(text_yours_next_time)
				  : text(text_sign_in) + std::to_string(away) + text(text_more_times));
	const float prizes = showPrizes(*calendar.member("tip/prizes"), rewardOfDay(ordinal));

	Node& tip = *calendar.member("tip");
	const Point prize = placeOfPrize(calendar, ordinal, *tip.parent());
	const float width = std::max(tip_narrowest, prizes + 2 * tip_margin);
	calendar.member("tip/ground")->size.width = width;
	const float furthest_aside = (calendar_width - width) / 2;
	// Above these it would hide the title or the way out.
	const bool is_below = ordinal <= rows_near_the_title * cells_in_a_row;
	const float side = is_below ? -1 : 1;
	tip.position = {std::clamp(prize.x, -furthest_aside, furthest_aside),
		prize.y + (is_below ? -tip_below_prize : tip_above_prize)};
	Node& tail = *calendar.member("tip/tail");
	tail.position = {prize.x - tip.position.x, -side * tail_below_tip};
	tail.scale.y = side;
	tip.tag = ordinal;
	tip.visible = true;
	tip.scale = {};
	tip.stopActions();
	tip.run(sequence(
		overshoot(scaleTo(tip_pops_in, 1)), wait(tip_seconds - tip_pops_in - tip_shrinks), shrinkAway()));
}

void toggleCellTip(const Popup& calendar, int ordinal, const SignInRound& round)
{
	const Node& tip = *calendar.member("tip");
	if (tip.visible && tip.tag == ordinal)
		hideCellTip(calendar);
	else
		showCellTip(calendar, ordinal, round);
}

void hideCellTip(const Popup& calendar)
{
	Node* tip = calendar.member("tip");
	if (!tip)
		return;
	tip->tag = no_tag; // another tap brings it back
	tip->stopActions();
	tip->run(shrinkAway());
}
