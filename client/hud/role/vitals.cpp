/*
 * Works out the maxima from a player's properties, shows them with the current values, and tells
 * which properties affect that display.
 */
#include "hud/role/vitals.h"

// Health and strength add flat bonuses at different places.
int64_t MaxHealth(NetObject& p) {
  // The flat bonus counts before the first factor: with 1000, 200 more and 0.5, this is 1800. A
  // total bonus of 200 and a total factor of 0.5 then give 3000.
  const double own = double(p.Get(prop::MaxHP) + p.Get(prop::MaxHPAdd)) * (1.0 + p.Get(prop::MaxHPMul));
  return int64_t((own + double(p.Get(prop::TotalMaxHPAdd))) * (1.0 + p.Get(prop::TotalMaxHPMul)));
}
int64_t MaxStrength(NetObject& p) {
  // Here both flat bonuses come after their factors: the same numbers give 1700, then 1700 * 1.5 +
  // 200 = 2750.
  const double own = double(p.Get(prop::MaxMP)) * (1.0 + p.Get(prop::MaxMPMul)) + double(p.Get(prop::MaxMPAdd));
  return int64_t(own * (1.0 + p.Get(prop::TotalMaxMPMul)) + double(p.Get(prop::TotalMaxMPAdd)));
}

// 120 of 100 gives 1. A negative `whole` gives 0, like zero.
float ShareOf(double part, double whole) { return whole > 0 ? float(std::clamp(part / whole, 0.0, 1.0)) : 0; }

static void Show(WidgetOf<Slider> bar, WidgetOf<Text> numbers, int64_t now, int64_t most) {
  SetSlider(bar, ShareOf(double(now), double(most)));
  SetTextFormat(numbers, "{0}/{1}", {now, most});
}
void ShowHealth(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player) {
  Show(bar, numbers, player.Get(prop::HP), MaxHealth(player));
}
void ShowStrength(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player) {
  Show(bar, numbers, player.Get(prop::MP), MaxStrength(player));
}

static bool IsOneOf(std::string_view property, std::initializer_list<std::string_view> names) {
  return std::ranges::count(names, property) > 0;
}
// Has to name all properties that ShowHealth and MaxHealth read, or a caller that filters by it
// misses a change.
bool IsOfHealth(std::string_view property) {
  return IsOneOf(property, {"HP", "MaxHP", "MaxHPAdd", "MaxHPMul", "TotalMaxHPMul", "TotalMaxHPAdd"});
}
bool IsOfStrength(std::string_view property) {
  return IsOneOf(property, {"MP", "MaxMP", "MaxMPAdd", "MaxMPMul", "TotalMaxMPMul", "TotalMaxMPAdd"});
}
