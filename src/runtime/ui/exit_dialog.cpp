#include "runtime/ui/exit_dialog.h"

#include "phone/phone.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/text/energy_wait.h"
#include "runtime/text/texts.h"
#include "runtime/ui/sounds.h"

namespace
{
std::string energyLine(const PlayerEnergy& energy)
{
	if (const int seconds = secondsUntilEnoughEnergy(); seconds > 0)
		return std::to_string(seconds / 60) + text(265);
	return text(263) + std::to_string(energy.stamina) + text(264);
}
}

void CloseGameTip()
{
	if (CloseGameScene.isClosing()) // the key was pressed once too often
		return;
	CloseGameScene.open("Gui25.1");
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
