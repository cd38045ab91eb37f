#pragma once  // To show or hide the panels of the city, all at once
#include <string>

// The panels that a player sees while he plays, switched all at once.
namespace GameItemUtil {
void FlyPanelState(bool show);  // for a flight and back: its controls stand where the skills were
bool IsChoosingWhatToDo();      // with somebody whom he has tapped
bool IsOfMainScreen(const std::string& panel);       // or comes beside it: a step of the tutorial closes all others
bool IsAnyWindowOpen(std::string_view except = {});  // over them, that the player can close or has to answer
}  // namespace GameItemUtil
