#include "rewards/videos.h"

#include "core/clock.h"
#include "core/steps.h"
#include "engine/scene/actions.h"
#include "engine/scene/widgets.h"
#include "phone/phone.h"
#include "player/client.h"
#include "player/goods/basic_slots.h"
#include "player/player.h"
#include "rewards/trial_video.h"
#include "rules/cooldown_ids.h"
#include "rules/events/videos.h"
#include "runtime/names.h"
#include "runtime/screens/rewards.h"
#include "runtime/screens/shop.h"
#include "runtime/screens/world_map.h"
#include "runtime/state/map_table.h"
#include "runtime/text/shared_texts.h"
#include "runtime/text/texts.h"
#include "runtime/ui/following.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"
#include "runtime/ui/tips.h"

#include <algorithm>

namespace
{
constexpr double gift_after = 1; // the video has ended

constexpr int first_page_with_cinema = 1;
constexpr float cinema_leaves_in = 0.3f;

constexpr int text_all_watched = 1329;
constexpr int text_no_video = 1330;
constexpr int text_energy_gained = 1331;

CallbackSlot<> videoAdFinished, videoAdLeft;
Popup adsMission;
std::vector<VideoFor> owed; // watched, and the gift is about to come

void videoHasEnded(CallbackSlot<>& outcome, CallbackSlot<>& other)
{
	other.clear();
	if (g_client.player)
		outcome.callAndClear();
	else
		outcome.clear();
}

void watchFor(VideoFor kind, void (*gift)())
{
	playVideoAdStart(
		[kind, gift]
		{
			owed.push_back(kind);
			after(gift_after, appLifetime(),
				[gift]
				{
					owed.erase(owed.begin());
					if (g_client.player)
						gift();
				});
		});
}

VideoDay today()
{
	return GetBasicInfo().getIsCanGetAdsReward(wallSeconds());
}

std::int64_t dailyVideosLeft()
{
	return ADS_VEDIO_LIMIT - today().videos - std::ranges::count(owed, VideoFor::daily);
}

void bookAndFlyIn(VideoFor kind)
{
	const VideoPay pay = GetBasicInfo().sendAdsGet(kind);
	if (pay.gold > 0)
		dailyanimation1(middle_of_screen);
	if (pay.money > 0)
		dailyanimation2(middle_of_screen);
	gRefreshTopBarHandler();
}

void giveEnergy()
{
	GetBasicInfo().sendAdsGet(VideoFor::energy);
	showTip(text_energy_gained);
	showFreeEnergy();
}

void watchForEnergy()
{
	basicInfo& basic = GetBasicInfo();
	const std::int64_t coming = energy_gift * std::ranges::count(owed, VideoFor::energy);
	if (basic.getStamina(wallSeconds()) + coming >= basic.getMaxStamina())
		return showTip(text_energy_full);
	watchFor(VideoFor::energy, giveEnergy);
}

// --- The cinemas along the river.

void visitCinema(int page, Button* button)
{
	if (isNextLevelMeant())
		return;
	playVideoAdStart(
		[page, cinema = Handle<Node>(button->parent()->parent())]
		{
			bookAndFlyIn(VideoFor::map);
			setMapVedioOpen(page);
			if (!cinema)
				return;
			cinema->touchable = false;
			cinema->run(sequence(easeIn(scaleTo(cinema_leaves_in, 0)), removeNode()));
		});
}

// --- The day's tasks.

void showTask(const Node& task, std::int64_t count, std::int64_t limit, bool is_open = true)
{
	count = std::min(count, limit);
	setText(task, "count", "(" + std::to_string(count) + "/" + std::to_string(video_task_goal) + ")");
	task.member<ProgressBar>("bar")->setPercent(100 * static_cast<float>(count) / video_task_goal);
	show(task, "tick", count >= video_task_goal);
	show(task, "button", count < video_task_goal);
	memberOf(task, "button")->opacity = is_open && count < limit ? 1 : 0.5f;
}

void refreshAdsTaskView()
{
	if (!adsMission)
		return;
	const VideoDay day = today();
	showTask(*adsMission.member("daily"), day.videos, ADS_VEDIO_LIMIT);
	showTask(*adsMission.member("short"), day.interstitials, video_task_goal, isAdvertisingOn());
	adsMission.show("reward", day.isReady());
	adsMission.show("taken", day.taken);
	// Daily videos end before their goal: nobody is promised a bonus that lies out of reach.
	if (const bool has_bonus = day.isReady() || day.taken; has_bonus != adsMission.member("bonus")->visible)
		adsMission->play(has_bonus ? "WithBonus" : "WithoutBonus");
	refreshDailyVideoLabel();
}

void seeShortAd()
{
	if (!isAdvertisingOn())
		return;
	cShowAds();
	bookAndFlyIn(VideoFor::task);
}

void takeBonus()
{
	if (!GetBasicInfo().sendAdsRewardGet())
		return;
	dailyanimation1(middle_of_screen);
	dailyanimation3(middle_of_screen);
	gRefreshTopBarHandler();
}
}

bool isAdvertisingOn()
{
	return g_client.player && !g_client.player->mCooldownMgr.GetCoolDownInfoByID(COOL_EVENT_NOADS);
}

// Asked as the ad is about to be seen: the payment may have been confirmed since the player came here.
void showAdBetweenScreens()
{
	if (isAdvertisingOn())
		cShowAds();
}

bool playVideoAdStart(std::function<void()> watched, std::function<void()> left)
{
	if (cVideoAdIsAdPlayable() != 0)
	{
		showTip(text_no_video);
		return false;
	}
	videoAdFinished.set(appLifetime(), std::move(watched));
	videoAdLeft.set(appLifetime(), std::move(left));
	cVideoAdPlayAd();
	return true;
}

void XCMenu10_02()
{
	if (dailyVideosLeft() <= 0)
		return showTip(text_all_watched);
	watchFor(VideoFor::daily, [] { bookAndFlyIn(VideoFor::daily); });
}

void refreshDailyVideoLabel()
{
	if (!gui27_Table.gameLayer || !g_client.player)
		return;
	const VideoDay day = today();
	const std::int64_t left = ADS_VEDIO_LIMIT - day.videos;
	showMapButton(MapButton::daily_video, left > 0);
	setMapButtonNote(MapButton::daily_video, left > 0 ? std::to_string(left) + text(text_times) : "");
	showMapButton(
		MapButton::video_tasks, day.isReady() || (isAdvertisingOn() && day.interstitials < video_task_goal));
}

void Login15_01()
{
	adsMission.open("Gui10");
	if (!adsMission)
		return;
	adsMission.setNumber("bonus_gold", video_bonus_gold);
	showPurse(adsMission);
	refreshAdsTaskView();
	followData(adsMission, refreshAdsTaskView);
	AdsRewardGetCallBack.set(adsMission, refreshAdsTaskView);
}

void addCinema(Node& page, Point place)
{
	if (page.tag < first_page_with_cinema || isMapVideoTaken(page.tag))
		return;
	const NodePtr cinema = getLayoutNode("Map_cinema", place);
	cinema->name = "cinema";
	memberOf(*cinema, "button")->tag = page.tag;
	setText(*cinema, "gold", "+" + std::to_string(map_video_gold));
	page.addChild(cinema, 0, -1);
}

void loadVideos()
{
	loadTrialVideo();
	owed.clear();
	declareVar("videoAdFinished", [](const Value::List&) { videoHasEnded(videoAdFinished, videoAdLeft); });
	declareVar("videoAdLeft", [](const Value::List&) { videoHasEnded(videoAdLeft, videoAdFinished); });
	declareVar("XCMenu10_01", [] { adsMission.close(); });
	declareVar("XCMenu10_03", seeShortAd);
	declareVar("XCMenu10_04", takeBonus);
	declareVar("XCMenu10_06", watchForEnergy);
	declareVar("XCMenu10_202", visitCinema);
}
