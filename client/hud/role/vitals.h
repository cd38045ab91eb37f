#pragma once  // To show a player's health and strength as bars and numbers: ShowHealth, ShowStrength
#include "net/net_object.h"
#include "ui/widgets/shortcuts.h"

// Health and strength of players as all frames show them: the current value and the maximum.
//
//   void OnPlayerChanged(..., const std::string& name, ...) {
//     if (IsOfHealth(name)) ShowHealth(ui.hpSlider, ui.hpValueText, *player);
//   }
int64_t MaxHealth(NetObject& player);
int64_t MaxStrength(NetObject& player);
void ShowHealth(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player);
void ShowStrength(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player);
bool IsOfHealth(std::string_view property);  // `property` changes the health or its maximum
bool IsOfStrength(std::string_view property);

float ShareOf(double part, double whole);  // from 0 to 1; 0 if `whole` is 0
