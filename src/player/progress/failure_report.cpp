#include "player/progress/failure_report.h"

#include "board/attempt.h"
#include "phone/analytics.h"

#include <algorithm>
#include <string>

namespace
{
constexpr int last_level_without_event = 1020;

Value::Record whatWasMissing()
{
	Value::Record missing;
	int place = 0;
	for (const GoalRecord& goal : PGameData.pCRecords)
		if (PGameData.gameSubType == PVEPlayModelScore)
			missing["score"] = goal.value - PGameData.PVEScore;
		else
			missing["target" + std::to_string(++place)] = std::max(goal.num - goal.Index, 0);
	return missing;
}
}

void reportFailure(std::string_view reason)
{
	analyticsLevelFailed(PGameData.wayPoint, reason);
	if (PGameData.wayPoint > last_level_without_event)
		AnalyticsOnEvent("FailStage" + std::to_string(PGameData.wayPoint), whatWasMissing());
}
