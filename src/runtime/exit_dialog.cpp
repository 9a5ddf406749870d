#include "runtime/exit_dialog.h"

#include "engine/scenes.h"
#include "engine/widgets.h"
#include "phone/phone.h"
#include "runtime/layouts.h"
#include "runtime/names.h"
#include "runtime/player.h"
#include "runtime/sounds.h"
#include "runtime/texts.h"

namespace
{
constexpr int one_start = 5;            // energy for one level
constexpr int seconds_for_energy = 480; // one point comes back
constexpr int popup_depth = 50;

std::string energyLine(const PlayerEnergy& energy)
{
	if (energy.stamina >= one_start)
		return text(263) + std::to_string(energy.stamina) + text(264);
	const int seconds = energy.seconds_to_next + (one_start - energy.stamina - 1) * seconds_for_energy;
	return std::to_string(seconds % 3600 / 60) + text(265);
}

void showEnergy(Node& dialog)
{
	const std::optional<PlayerEnergy> energy = playerEnergy();
	if (Node* panel = dialog.member("energy"))
		panel->visible = energy.has_value();
	if (auto* line = dialog.member<Label>("energy_line"); line && energy)
		line->setText(energyLine(*energy));
}
}

void CloseGameTip()
{
	const NodePtr scene = runningScene();
	if (!scene || scene->children().empty())
		return;
	const NodePtr dialog = getLayoutNode("Gui25.1");
	CloseGameScene = dialog;
	showEnergy(*dialog);
	blockTouchesBehind(*dialog);
	scene->children().front()->addChild(dialog, popup_depth);
	dialog->play("open");
}

void XCMenu25_01()
{
	battlePlaySound(Sound::silence);
	cDoExit();
}

void XCMenu25_02()
{
	if (CloseGameScene && CloseGameScene->timelinePlaying() != "close")
		removeNodeWhenActionEnd(*CloseGameScene, "close");
}

void loadExitDialog()
{
	CloseGameScene = nullptr;
	declareVar("XCMenu25_01", XCMenu25_01);
	declareVar("XCMenu25_02", XCMenu25_02);
	declareVar("OnExitGame", EntryPoint([](const Value::List&) { XCMenu25_01(); }));
}
