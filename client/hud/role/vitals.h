#pragma once  // To show health and strength of a player, as bars and numbers: ShowHealth, ShowStrength
#include "net/net_object.h"
#include "ui/widgets/shortcuts.h"

// Health and strength of players as all frames show them: what one has, of the most that he can have.
//
//   void OnPlayerChanged(..., const std::string& name, ...) {
//     if (IsOfHealth(name)) ShowHealth(ui.hpSlider, ui.hpValueText, *player);
//   }
int64_t MaxHealth(NetObject& player);
int64_t MaxStrength(NetObject& player);
void ShowHealth(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player);
void ShowStrength(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player);
bool IsOfHealth(std::string_view property);  // it changes one of the two numbers
bool IsOfStrength(std::string_view property);

float ShareOf(double part, double whole);  // 0 to 1; 0 of nothing
