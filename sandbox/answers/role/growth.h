#pragma once  // To add to a player's strength: When(Growing, ...); call Grow after each change
#include <cmath>
#include <string>

#include "sandbox/answers/role/gains.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/player.h"
#include "sandbox/world/prices.h"

namespace sandbox {

// ---- prices in tables

Amounts CostOf(int consume);                   // the price in a row of "common_consume"; throws if there is none
Amounts AmountsOf(std::string_view things);    // reads a text such as "1001,2;1002,5"

// Everything that makes a player stronger besides gear: grade, titles, meridians, mounts and so on. Each feature adds
// its part in its own file, and calls Grow when it changes. It counts for strength and power.
//
//   When(Growing,
//       [](Player& p, Gains& gains) { if (auto wing = WingOf(p)) gains.Add({wing->AddProp0, wing->AddProp1}); });
struct Gains {
  std::vector<PropInfo> all;
  void Add(const std::vector<int64_t>& packed, float times = 1) { Add(Unpack(packed), times); }  // packed as in tables
  void Add(const std::vector<PropInfo>& gains, float times = 1);
  void Add(std::string_view property, float value);
  // For properties in percent: 0.1 of "AtkMul" is 10%.
  void AddShare(std::string_view property, double share) { Add(property, float(std::round(share * 10000))); }
  void AddGrade(int list);  // a row of "grade_prop_cfg"
};
inline constinit Moment<Player&, Gains&> Growing;

// For fighters that the server copies from a player: the power of that player.
struct LentPower {
  using EndsWithServer = void;
  int64_t power = 0;
};

// Adds up everything that makes the player stronger, with the gear, and updates the look. Gear has a separate sum, so
// that percentages of one sum don't raise the other. All other properties have one sum.
void Grow(Player& player);

// For levels and grades that have a row each. If an update has removed the player's row, the next higher one takes its
// place, or the last one.
//
//   When(SceneEntered, StayInTable<GradeMainCfgLoader, prop::GradeID>);
template <class Loader, const auto& level>
void StayInTable(Player& player) {
  const int own = player.Get(level);
  int kept = own;
  for (auto& [key, row] : ConfigManager::Get<Loader>()->GetData()) {
    kept = key;
    if (key >= own) break;
  }
  if (own < 1 || kept == own) return;
  player.Set(level, kept);
  Grow(player);
}

}  // namespace sandbox
