// The notifications that the game has scheduled with `SetAlarmNoticfy`. A desktop keeps them only as long as
// the game runs.
#pragma once

#include <optional>
#include <string>

struct Notification
{
	std::string title;
	std::string body;
	double due = 0; // by the device's clock
};

// The latest of those that are due. All that are due are forgotten, so each comes once.
std::optional<Notification> takeDueNotification();
void forgetNotifications();
