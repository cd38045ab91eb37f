#pragma once  // To have a button that only opens a screen: OpenOnClick
#include "core/panels.h"
#include "ui/buttons/trigger_listener.h"

// Buttons that do nothing but open a screen, for Init:
//
//   OpenOnClick(ui.store, "StoreSelectUIPanel");
//   OpenOnClick(ui.petBtn, "PetSelectPanel", WhenOpen);       a function that isn't open yet tells what opens it
//   OpenOnClick(ui.arena, "SportsHallPanel", Always, {"ArenaMainPanel"});
enum OpensWhen { Always, WhenOpen };
void OpenOnClick(const Ref<TriggerListener>& button, std::string panel, OpensWhen when = Always, std::vector<Variant> args = {});
