#include "phone/notifications.h"

#include "core/clock.h"
#include "core/log.h"
#include "phone/phone.h"

#include <map>

namespace
{
std::map<int, Notification> scheduled; // by id
}

void SetAlarmNoticfy(int id, const std::string& title, const std::string& body, double seconds, int)
{
	dlog("notification", id, "in", seconds, "s:", title, "/", body);
	scheduled[id] = {title, body, wallTime() + seconds};
}

void CancelAlarmNoticfy(int id)
{
	scheduled.erase(id);
}

std::optional<Notification> takeDueNotification()
{
	const double now = wallTime();
	std::optional<Notification> latest;
	for (const auto& [id, one] : scheduled)
		if (one.due <= now && (!latest || one.due > latest->due))
			latest = one;
	std::erase_if(scheduled, [now](const auto& entry) { return entry.second.due <= now; });
	return latest;
}

void forgetNotifications()
{
	scheduled.clear();
}

// Nothing is pushed to a desktop, so the name goes to the log alone.
void cPushBindAlise(const std::string& alias)
{
	dlog("pushed messages would reach this device under a name of", alias.size(), "letters");
}
