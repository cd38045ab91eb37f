#pragma once  // To show or hide all panels of the main screen at once: CloseAllUnusePanel, FlyPanelState
#include <string>

class OutOfSight;

// The panels that a player sees during the game.
namespace GameItemUtil {
// Hides all but those for dialogues and movement.
void CloseAllUnusePanel(OutOfSight& others, const std::string& butAlso = "");
void FlyPanelState(bool show);  // during a flight, its controls replace the skills
// True for panels of the main screen or next to it; a step of the tutorial closes all others.
bool IsOfMainScreen(const std::string& panel);
}  // namespace GameItemUtil
