#pragma once  // To know what a player's VIP level allows: IsVip, AllowedByVip
// To act when the VIP level changes: When(VipChanged, ...)
#include "sandbox/world/moments.h"
#include "tables/vip.h"

namespace sandbox {

bool IsVip(const Player& player, int level = 1);  // true for that level or a higher one, if it hasn't run out
int AllowedByVip(Player& player, ActionType what);  // how many more, or how many percent; 0 without VIP
// Sets at least `level`, and adds `days` to the time that is left.
void LengthenVip(Player& player, int level, double days);

// A free hour as a VIP. Players who pay meanwhile keep their level.
struct VipTrial {
  FIELD(bool, isOn);
  FIELD(int, levelBefore);
};

// The player's VIP level has changed, has run out or begins again.
inline constinit Moment<Player&> VipChanged;

}  // namespace sandbox
