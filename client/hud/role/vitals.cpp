#include "hud/role/vitals.h"

// The two differ in where flat additions come in.
int64_t MaxHealth(NetObject& p) {
  const double own = double(p.GetPropLong("MaxHP") + p.GetPropLong("MaxHPAdd")) * (1 + p.GetPropFloat("MaxHPMul"));
  return int64_t((own + double(p.GetPropLong("TotalMaxHPAdd"))) * (1 + p.GetPropFloat("TotalMaxHPMul")));
}
int64_t MaxStrength(NetObject& p) {
  const double own =
      double(p.GetPropLong("MaxMP")) * (1 + p.GetPropFloat("MaxMPMul")) + double(p.GetPropLong("MaxMPAdd"));
  return int64_t(own * (1 + p.GetPropFloat("TotalMaxMPMul")) + double(p.GetPropLong("TotalMaxMPAdd")));
}

float ShareOf(double part, double whole) { return whole > 0 ? float(std::clamp(part / whole, 0.0, 1.0)) : 0; }

static void Show(WidgetOf<Slider> bar, WidgetOf<Text> numbers, int64_t now, int64_t most) {
  SetSlider(bar, ShareOf(double(now), double(most)));
  SetTextFormat(numbers, "{0}/{1}", {now, most});
}
void ShowHealth(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player) {
  Show(bar, numbers, player.GetPropLong("HP"), MaxHealth(player));
}
void ShowStrength(WidgetOf<Slider> bar, WidgetOf<Text> numbers, NetObject& player) {
  Show(bar, numbers, player.GetPropLong("MP"), MaxStrength(player));
}

static bool IsOneOf(std::string_view property, std::initializer_list<std::string_view> names) {
  return std::ranges::count(names, property) > 0;
}
bool IsOfHealth(std::string_view property) {
  return IsOneOf(property, {"HP", "MaxHP", "MaxHPAdd", "MaxHPMul", "TotalMaxHPMul", "TotalMaxHPAdd"});
}
bool IsOfStrength(std::string_view property) {
  return IsOneOf(property, {"MP", "MaxMP", "MaxMPAdd", "MaxMPMul", "TotalMaxMPMul", "TotalMaxMPAdd"});
}
