#include "world_map/friends_on_map.h"

#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "player/client.h"
#include "player/player.h"
#include "player/social/friends.h"
#include "player/social/portrait.h"
#include "rules/define.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/screens/updates.h"
#include "runtime/state/map_table.h"
#include "runtime/state/updates.h"
#include "runtime/text/formats.h"
#include "runtime/text/level_names.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "world_map/map_screen.h"
#include "world_map/places.h"
#include "world_map/side_menu.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

namespace
{
constexpr int most_at_a_level = 5;
constexpr int most_in_a_stretch = 25; // of twenty levels
constexpr float next_one_higher = 5;
constexpr float fanned_out_by = 25;
constexpr float fan_seconds = 0.1f;
constexpr float left_bank = 80;       // a face left of this looks the other way
constexpr float room_for_names = 130; // with less, a name left of its face would lie under the map's buttons
constexpr Point name_on_the_right{92, 22};
constexpr Rect face_in_picture{7, 7, 83, 83};

constexpr Point top_player_above_level{0, 50};
constexpr int text_more_levels = 3564;
constexpr float higher_for_oneself = 100;

struct FriendOnMap
{
	CommonSocialData data;
	int overlap = 0; // how many stand before this one at the same level
	bool isright = false;
	bool isoverlap = false; // fanned out
	Handle<Node> ship;
};
std::map<int, std::vector<FriendOnMap>> friendlist; // by page

struct TopPlayer
{
	std::int64_t face = 5, stars = 0, vip = 0;
	std::string name;
};
std::optional<TopPlayer> MaxPlayerInfo;

// Keeps the first few of each group, in their order.
template <class Group>
void keepFirst(std::vector<CommonSocialData>& friends, int most, const Group& group)
{
	std::map<std::int64_t, int> kept;
	std::erase_if(friends, [&](const CommonSocialData& one) { return ++kept[group(one)] > most; });
}

void showPlayer(
	Node& marker, std::int64_t face, const std::string& name, std::int64_t stars, std::int64_t vip)
{
	marker.member<Sprite>("face")->setFrame(frameOfFace(face));
	marker.member<Label>("name")->setText(name.empty() ? text(text_new_player) : name);
	marker.member<Label>("stars")->setText(getCommaNumberString(stars));
	const char* badge = getVIPicon(vip);
	marker.member("vip")->visible = badge != nullptr;
	if (badge)
		marker.member<Sprite>("vip")->setFrame(badge);
}

// Fanned out, they lie over the player's boat, or it would hide their names.
int depthOf(const FriendOnMap& one)
{
	const auto levels_before_end = MAX_MAPID - static_cast<int>(one.data.MaxMapId) + 1;
	return 100 * levels_before_end - one.overlap + (one.isoverlap ? above_friends + 1 : 0);
}

void addFriend(Node& page, FriendOnMap& one)
{
	const Point level = levelPoint(static_cast<int>(one.data.MaxMapId));
	one.isright = level.x > left_bank;
	one.isoverlap = false;
	const NodePtr marker =
		getLayoutNode("Gui27.2", level + Point{0, next_one_higher * static_cast<float>(one.overlap)});
	showPlayer(*marker, one.data.FriendFace, portraitName(one.data), one.data.MaxStart, one.data.VipLevel);
	showFace(*marker->member<Sprite>("face"), one.data, face_in_picture);
	marker->name = "friend";
	marker->member("tap")->visible = one.overlap == 0;
	page.addChild(marker, depthOf(one));
	if (one.isright && level.x < room_for_names)
		marker->member("plate")->position = name_on_the_right;
	marker->play(one.isright ? "TimelineA1" : "TimelineC1");
	one.ship = marker;
}

// The first face of a level and those behind it: from timeline to timeline, up or down. Only fanned out may
// those behind it be tapped, since they lie over the next levels.
void overlapanimation(std::vector<FriendOnMap>& friends, std::int64_t level)
{
	for (FriendOnMap& one : friends)
	{
		if (one.data.MaxMapId != level || !one.ship)
			continue;
		one.isoverlap = !one.isoverlap;
		one.ship->setZ(depthOf(one));
		const bool first = one.overlap == 0;
		one.ship->member("tap")->visible = first || one.isoverlap;
		const std::string side = first ? (one.isright ? "A" : "C") : (one.isright ? "B" : "D");
		const int step = (first ? 2 : 1) + (one.isoverlap ? 0 : 1);
		one.ship->play("Timeline" + side + std::to_string(step));
		const float way = fanned_out_by * static_cast<float>(one.overlap) * (one.isoverlap ? 1 : -1);
		one.ship->run(moveBy(fan_seconds, {0, way}));
	}
}

void tapFriend(int, Button* face)
{
	closeSideMenu();
	for (auto& [page, friends] : friendlist)
		for (const FriendOnMap& one : friends)
			if (one.ship && one.ship->member("tap") == face)
				return overlapanimation(friends, one.data.MaxMapId);
}

void refreshMaxPlayer(std::int64_t, const Value& record)
{
	MaxPlayerInfo.reset();
	if (record["PlayerId"].whole() != 0)
		MaxPlayerInfo = {record["FaceImage"].whole(5), record["StartCount"].whole(),
			record["VipLevel"].whole(), record["Name"].text()};
}

// Where the river ends, a newer version may go on.
void tellOfMoreLevels(const Node& marker)
{
	show(marker, "more_levels", checkUpdateData.maxMapId > MAX_MAPID);
	setText(marker, "level_count",
		text(text_more_levels) + std::to_string(levelNumber(checkUpdateData.maxMapId)));
	setText(marker, "channel", GET_CHANNEL_NAME());
}

// Beyond the river's end nothing can be reached: a closed level there must not look out from under the sign.
void hideLevelsUnder(const Node& sign, Node& page)
{
	for (int slot = 1; slot <= GATE_WAY_MAX; ++slot)
	{
		Node& level = *page.child(slot);
		const Size stone = level.member("closed")->size;
		const Point way = level.position - sign.positionIn(page);
		const bool under = std::abs(way.x) < (sign.size.width + stone.width) / 2 &&
			std::abs(way.y) < (sign.size.height + stone.height) / 2;
		if (under && levelAt(page.tag, slot) > MAX_MAPID)
			level.visible = false;
	}
}
}

std::string frameOfFace(std::int64_t face)
{
	return "Head0" + std::to_string(std::clamp<std::int64_t>(face, 1, 8));
}

void buildFriendMarkerList()
{
	friendlist.clear();
	std::vector<CommonSocialData> friends = getAllSocials();
	std::erase_if(friends,
		[](const CommonSocialData& one) { return one.MaxMapId < MIN_MAPID || one.MaxMapId > MAX_MAPID; });
	keepFirst(friends, most_at_a_level, [](const CommonSocialData& one) { return one.MaxMapId; });
	keepFirst(
		friends, most_in_a_stretch, [](const CommonSocialData& one) { return one.MaxMapId / GATE_WAY_MAX; });
	std::stable_sort(friends.begin(), friends.end(), [](const CommonSocialData& a, const CommonSocialData& b)
		{ return std::pair(a.MaxMapId, a.MaxStart) > std::pair(b.MaxMapId, b.MaxStart); });
	for (const CommonSocialData& one : friends)
	{
		auto& page = friendlist[getGateWayIndex(static_cast<int>(one.MaxMapId)).page];
		const bool has_company = !page.empty() && page.back().data.MaxMapId == one.MaxMapId;
		page.push_back({.data = one, .overlap = has_company ? page.back().overlap + 1 : 0, .ship = {}});
	}
}

void showfriendship(Node& page)
{
	const auto friends = friendlist.find(page.tag);
	if (friends == friendlist.end() || page.tag == map_pages - 1)
		return;
	for (FriendOnMap& one : friends->second)
		addFriend(page, one);
}

void askForTopPlayer()
{
	GetGlobleTopMapPlayerCallback.set(mapVisit(), refreshMaxPlayer);
	g_client.player->mSocialMgr.RequestGetTopmapPlayer();
}

void showTopPlayerMarker(Node& page)
{
	MapPlace last = getGateWayIndex(MAX_MAPID);
	if (last.slot == GATE_WAY_MAX)
		last = {last.page + 1, 1};
	if (page.tag != last.page)
		return;
	const Point at{page_size.width / 2, levelPoint(levelAt(last.page, last.slot)).y};
	const NodePtr marker = getLayoutNode("Gui27.3", at + top_player_above_level);
	const bool is_myself = getFirstMaxMapID() == MAX_MAPID;
	if (is_myself)
	{
		const CommonSocialData me = getMyCommonSocialData();
		showPlayer(*marker, me.FriendFace, me.FriendName, me.MaxStart, me.VipLevel);
		marker->position.y += higher_for_oneself;
	}
	else
	{
		const TopPlayer top = MaxPlayerInfo.value_or(TopPlayer{.name = text(136)});
		showPlayer(*marker, top.face, top.name, top.stars, top.vip);
	}
	tellOfMoreLevels(*marker);
	page.addChild(marker, 1);
	marker->play(is_myself ? "Timeline2" : "Timeline1");
	hideLevelsUnder(*marker->member("plaque"), page);
}

void loadFriendsOnMap()
{
	friendlist.clear();
	MaxPlayerInfo.reset();
	declareVar("Menu27_03", openAppPage);
	declareVar("fanFriendsOut", tapFriend);
}
