#pragma once  // To know on the server what a player's VIP level gives him: IsVip, AllowedByVip; to change something with it: When(VipChanged, ...)
#include "sandbox/world/moments.h"
#include "tables/vip.h"

namespace sandbox {

bool IsVip(const Player& player, int level = 1);  // he has that level, and it has not run out
int AllowedByVip(Player& player, ActionType what);  // how many more, or percent; 0 for whom it isn't
void LengthenVip(Player& player, int level, double days);  // at least that level, from now on or after what he has

// An hour for nothing. Who pays meanwhile is a VIP for good.
struct VipTrial {
  FIELD(bool, isOn);
  FIELD(int, levelBefore);
};

// His level is another one, has run out or begins anew.
inline constinit Moment<Player&> VipChanged;

}  // namespace sandbox
