#include "runtime/exit_dialog.h"

#include "phone/phone.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/sounds.h"
#include "runtime/texts.h"

namespace
{
constexpr int one_start = 5;            // energy for one level
constexpr int seconds_for_energy = 480; // one point comes back

std::string energyLine(const PlayerEnergy& energy)
{
	if (energy.stamina >= one_start)
		return text(263) + std::to_string(energy.stamina) + text(264);
	const int seconds = energy.seconds_to_next + (one_start - energy.stamina - 1) * seconds_for_energy;
	return std::to_string(seconds % 3600 / 60) + text(265);
}
}

void CloseGameTip()
{
	CloseGameScene.open("Gui25.1", {.at = {}});
	const std::optional<PlayerEnergy> energy = playerEnergy();
	CloseGameScene.show("energy", energy.has_value());
	if (energy)
		CloseGameScene.setText("energy_line", energyLine(*energy));
}

void XCMenu25_01()
{
	battlePlaySound(Sound::silence);
	cDoExit();
}

void XCMenu25_02()
{
	CloseGameScene.close();
}

void loadExitDialog()
{
	CloseGameScene = {};
	declareVar("XCMenu25_01", XCMenu25_01);
	declareVar("XCMenu25_02", XCMenu25_02);
	declareVar("OnExitGame", EntryPoint([](const Value::List&) { XCMenu25_01(); }));
}
