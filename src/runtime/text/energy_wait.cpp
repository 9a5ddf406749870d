#include "runtime/text/energy_wait.h"

#include "rules/energy.h"
#include "rules/levels/level_results.h"
#include "runtime/player.h"
#include "runtime/text/formats.h"
#include "runtime/text/texts.h"

int secondsUntilEnoughEnergy()
{
	const std::optional<PlayerEnergy> energy = playerEnergy();
	if (!energy || energy->stamina >= level_start_stamina)
		return 0;
	const std::int64_t after_the_next = level_start_stamina - energy->stamina - 1;
	return static_cast<int>(energy->seconds_to_next + after_the_next * STAMINA_RECV_TIME);
}

std::string energyWaitLine()
{
	constexpr int text_then_play = 10;
	constexpr std::string_view no_hours = "00:"; // an hour is only reached when the clock was set back
	const int seconds = secondsUntilEnoughEnergy();
	if (seconds == 0)
		return "";
	const std::string wait = getTimeFromSeconed(seconds);
	return (wait.starts_with(no_hours) ? wait.substr(no_hours.size()) : wait) + " " + text(text_then_play);
}
