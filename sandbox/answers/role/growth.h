#pragma once  // To make a player stronger by something new: When(Growing, ...); whoever changes anything calls Grow
#include <cmath>
#include <string>

#include "sandbox/answers/role/gains.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {
class Player;

// What the ways in which a player grows have in common.

Amounts CostOf(int consume);                   // of a row of "common_consume"; throws where there is none
Amounts AmountsOf(std::string_view things);    // "1001,2;1002,5"

// What makes the player stronger besides what he wears: grade, titles, meridians, mounts and so on. Each feature adds
// its own in its own file, and calls Grow whenever it changes. It is in his strength and in his power.
//
//   When(Growing,
//       [](Player& p, Gains& gains) { if (auto wing = WingOf(p)) gains.Add({wing->AddProp0, wing->AddProp1}); });
struct Gains {
  std::vector<PropInfo> all;
  void Add(const std::vector<int64_t>& packed, float times = 1) { Add(Unpack(packed), times); }  // as tables have them
  void Add(const std::vector<PropInfo>& gains, float times = 1);
  void Add(std::string_view property, float value);
  // 0.1 of "AtkMul" is 10 %
  void AddShare(std::string_view property, double share) { Add(property, float(std::round(share * 10000))); }
  void AddGrade(int list);  // of "grade_prop_cfg"
};
inline constinit Moment<Player&, Gains&> Growing;

// Of somebody whom the server brings, as strong as another: his power is lent with his strength.
struct LentPower {
  using EndsWithServer = void;
  int64_t power = 0;
};

// Adds up all that makes him strong, what he wears included, and shows him in his clothes. Two sums are kept apart,
// his own and that of worn things: percentages of the one don't raise the other. Every other property has one sum.
void Grow(Player& player);

}  // namespace sandbox
