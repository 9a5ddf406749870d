// Usage statistics for the developers. A phone sends them to an analytics service; the desktop writes them to
// the debug log.
#pragma once

#include "core/value.h"

#include <string>
#include <string_view>

void AnalyticsOnEvent(std::string_view event, const Value::Record& values = {});

void analyticsPurchase(std::int64_t item, std::int64_t count, double price);
void analyticsAccount(const std::string& account, std::int64_t level);
void analyticsLevelBegins(std::int64_t level);
void analyticsLevelCompleted(std::int64_t level);
void analyticsLevelFailed(std::int64_t level, std::string_view reason);

void onChargeRequest(const std::string& order, const std::string& product, double price,
	std::string_view currency, std::int64_t gold, std::string_view channel);
void onChargeSuccess(const std::string& order);
