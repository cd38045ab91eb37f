#pragma once  // To show or hide the panels of the city, all at once
#include <string>

class OutOfSight;

// The panels that a player sees while he plays, switched all at once.
namespace GameItemUtil {
void CloseAllUnusePanel(OutOfSight& others, const std::string& butAlso = "");  // talks and the way ahead stay
void FlyPanelState(bool show);  // for a flight and back: its controls stand where the skills were
bool IsOfMainScreen(const std::string& panel);       // or comes beside it: a step of the tutorial closes all others
}  // namespace GameItemUtil
