#include "events/drawn_prizes.h"

#include "core/steps.h"
#include "player/client.h"
#include "player/news/time_windows.h"
#include "player/player.h"
#include "rules/shop/items.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/tips.h"

namespace
{
constexpr int text_event_is_over = 4000;

// By the data that is played on, which is the same with a link and without.
std::int64_t whoPlays()
{
	return g_client.player->mPlayerBase.unit.PlayerId;
}

// The booster itself, of which a prize may be the copy for a day.
int shownItem(const ItemCount& gift)
{
	const bool is_copy = gift.id % 1000 >= one_day_copy;
	return static_cast<int>(is_copy ? gift.id - one_day_copy : gift.id);
}
}

std::string prizeName(const Reward& prize)
{
	const ItemInfo* item = prize.items.empty() ? nullptr : itemInfo(shownItem(prize.items.front()));
	return item ? item->Name : text(text_gold);
}

bool lastsOneDay(const Reward& prize)
{
	return !prize.items.empty() && prize.items.front().id != STAMINA_ITEM_5;
}

void flyPrizeIn(const Reward& prize)
{
	if (!gui27_Table.gameLayer)
		return;
	std::vector<int> items;
	for (const ItemCount& gift : prize.items)
		items.push_back(shownItem(gift));
	jumpanimation(middle_of_screen, prize.money, prize.gold, items);
}

void shareToClaim(const Share& share, std::function<void()> shared)
{
	startShare(share, appLifetime(),
		[winner = whoPlays(), shared = std::move(shared)](std::int64_t code)
		{
			const bool is_shared = code == share_succeeded;
			showTip(is_shared ? text_shared : text_not_shared);
			if (is_shared && g_client.player && whoPlays() == winner)
				shared();
		});
}

bool isEventStillOpen(int event)
{
	if (checkActivityOpen(event))
		return true;
	showTip(text_event_is_over);
	return false;
}
