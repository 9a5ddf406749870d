// A page over the login screen that recommends one of the games on the server's list.
#include "account/update_screens.h"
#include "core/chance.h"
#include "core/clock.h"
#include "engine/scene/widgets.h"
#include "phone/web.h"
#include "player/news/server_config.h"
#include "runtime/names.h"
#include "runtime/ui/popup.h"

#include <algorithm>

namespace
{
constexpr int all_weights = 100; // percent
constexpr std::size_t seed_digits = 6;

Popup page;
std::string store_id;

// The fastest digits of the clock come first.
void seedByTheClock()
{
	std::string digits = std::to_string(wallSeconds());
	std::reverse(digits.begin(), digits.end());
	seedChance(std::strtoull(digits.substr(0, seed_digits).c_str(), nullptr, 10));
}

// None when the weights leave room for that.
Value drawGame()
{
	std::int64_t left = randomUpTo(all_weights);
	for (const Value& game : AdvertisementGameList.list())
	{
		left -= std::clamp<std::int64_t>(game["pro"].whole(), 0, all_weights);
		if (left <= 0)
			return game;
	}
	return {};
}
}

void login17Init(Node& parent)
{
	seedByTheClock();
	const Value game = drawGame();
	if (!hasPicture(game["pic"].text()))
		return;
	page.open("Login_17", {.parent = &parent, .backKey = false});
	auto* picture = page.member<Sprite>("picture");
	if (!picture || !picture->setFile(downloadedPicture(game["pic"].text())))
		return page.remove();
	page.setText("name", game["name"].text());
	const Value& id = game["app_id_ios"];
	store_id = id.isWhole() ? std::to_string(id.whole()) : id.text();
}

void loadPromotionPage()
{
	page = {};
	declareVar("Login_1701", [] { open_App_Store(store_id); });
	declareVar("Login_1702", [] { page.close(); });
}
