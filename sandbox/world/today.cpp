#include "sandbox/world/today.h"

#include "sandbox/world/world.h"

namespace sandbox {

int& Today(Player& p, std::string_view what) {
  auto& [day, all] = p.State<TimesToday>();
  if (std::exchange(day, p.world.day) != p.world.day) all.clear();
  auto known = std::ranges::find(all, what, &TimesOf::what);
  if (known == all.end()) known = all.insert(known, TimesOf{std::string(what), 0});
  return known->times;
}

bool HasAskedYesterday(Player& p) {
  if (p.world.dayBegan <= p.world.KnownUntil()) return false;
  p.Notice("asked_yesterday");
  return true;
}

}  // namespace sandbox
