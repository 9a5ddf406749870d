#include "phone/analytics.h"

#include "core/log.h"

void AnalyticsOnEvent(std::string_view event, const Value::Record& values)
{
	std::string line;
	for (const auto& [name, value] : values)
		line += " " + name + "=" + (value.isText() ? value.text() : std::to_string(value.whole()));
	dlog("analytics", event, line);
}

void analyticsPurchase(std::int64_t item, std::int64_t count, double price)
{
	dlog("analytics: bought", count, "of item", item, "for", price);
}

void analyticsAccount(const std::string&, std::int64_t level)
{
	dlog("analytics: the player's level is", level);
}

void analyticsLevelBegins(std::int64_t level)
{
	dlog("analytics: level", level, "begins");
}

void analyticsLevelCompleted(std::int64_t level)
{
	dlog("analytics: level", level, "is completed");
}

void analyticsLevelFailed(std::int64_t level, std::string_view reason)
{
	dlog("analytics: level", level, "is lost:", reason);
}

// An order's id contains the device's id, so it stays out of the log.
void onChargeRequest(const std::string&, const std::string& product, double price, std::string_view currency,
	std::int64_t gold, std::string_view channel)
{
	dlog("analytics:", product, "with", gold, "gold is ordered for", price, currency, "through", channel);
}

void onChargeSuccess(const std::string&)
{
	dlog("analytics: an order is paid");
}
