#include "player/news/version_notice.h"

#include "core/log.h"
#include "phone/web.h"
#include "player/storage/local_db.h"
#include "runtime/screens/updates.h"
#include "runtime/state/updates.h"

#include <memory>

namespace
{
struct NoticeState
{
	std::int64_t versionCount = 0; // the campaign
	std::int64_t showCount = 0;    // runs that have heard of it
	std::string picture = {};      // the last one that was downloaded
	std::string icon = {};         // and the last icon
};

// A record that waits for its pictures.
struct Arrival
{
	Value record;
	NoticeState state;
	bool seen_enough = false;
	int pending = 0;
};
std::shared_ptr<Arrival> arrival;

NoticeState stateFor(std::int64_t campaign)
{
	const Value kept =
		LocalDB.GetBlobObj(joinedText("SELECT data FROM", version_notice_table, "WHERE ID = 1;")).value;
	const std::int64_t kept_campaign = kept["versionCount"].whole();
	if (!kept["versionCount"].isNumber() || !kept["showCount"].isNumber() || campaign < kept_campaign)
		return {campaign};
	const std::int64_t shown = campaign == kept_campaign ? kept["showCount"].whole() : 0;
	return {campaign, shown, kept["picture"].text(), kept["icon"].text()};
}

void keep(const NoticeState& state)
{
	LocalDB.SaveBlobObj(
		joinedText("INSERT OR REPLACE INTO", version_notice_table, "(ID, data) VALUES(1, ?);"),
		Value::Record{{"versionCount", state.versionCount}, {"showCount", state.showCount},
			{"picture", state.picture}, {"icon", state.icon}});
}

std::filesystem::path pictureIfHere(const std::string& name)
{
	return hasPicture(name) ? downloadedPicture(name) : std::filesystem::path();
}

void applyWhenComplete()
{
	if (arrival->pending > 0)
		return;
	keep(arrival->state);
	const Value& record = arrival->record;
	const auto number = [&record](const char* name, int otherwise = 0)
	{ return static_cast<int>(record[name].whole(otherwise)); };
	checkUpdateData = {.checking = number("checking", 1),
		.tmActivity = number("tmActivity"),
		.openAds = number("openAds"),
		.showAds = number("showAds"),
		.maxMapId = number("maxMapId", MAX_MAPID),
		.warn = arrival->seen_enough ? notice_mode::none : number("warn"),
		.type = number("type", 1),
		.announcement = record["announcement"].text(),
		.announcementHeight = number("announcementHeight"),
		.clientUpdateURL = record["clientUpdateURL"].text(),
		.fullpath = pictureIfHere(record["picture"].text()),
		.fullpathIcon = pictureIfHere(record["icon"].text()),
		.setonce = true};
	showNoticeIfItsTime();
}

void fetchPicture(const std::string& name, std::string NoticeState::* last)
{
	const std::string folder = arrival->record["urlPath"].text();
	const bool is_here = name == arrival->state.*last && hasPicture(name);
	if (downloadedPicture(name).empty() || folder.empty() || is_here)
		return;
	deletePicture(arrival->state.*last);
	++arrival->pending;
	NativeAddWeChatHeadDownload(folder + name, name,
		[asked = std::weak_ptr(arrival), name, last](const std::string&)
		{
			if (asked.expired())
				return;
			arrival->state.*last = name;
			--arrival->pending;
			applyWhenComplete();
		});
}
}

void forgetVersionNotice()
{
	checkUpdateData = {};
	haveShowUpdateTip = false;
	arrival.reset();
}

void VersionCheckCallback(const Value& record)
{
	if (std::exchange(checkUpdateData.setonce, true))
		return;
	arrival = std::make_shared<Arrival>(Arrival{record, stateFor(record["versionCount"].whole(1))});
	if (const std::int64_t limit = record["showCount"].whole(); limit > 0)
		arrival->seen_enough = ++arrival->state.showCount > limit;
	if (!arrival->seen_enough && record["warn"] != Value(notice_mode::none))
	{
		fetchPicture(record["picture"].text(), &NoticeState::picture);
		fetchPicture(record["icon"].text(), &NoticeState::icon);
	}
	applyWhenComplete();
}
