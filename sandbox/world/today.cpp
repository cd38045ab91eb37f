/*
 * Counts what a player does per day, refuses requests sent before midnight, and pulls future dates
 * back to now.
 */
#include "sandbox/world/today.h"

#include "sandbox/world/client_knows.h"
#include "sandbox/world/world.h"

namespace sandbox {

int& Today(Player& p, std::string_view what) {
  auto& [day, all] = p.State<TimesToday>();
  // exchange stores the new day while comparing, so the counts are cleared once, whether the clock
  // went on or back.
  if (std::exchange(day, p.world.day) != p.world.day) all.clear();
  auto known = std::ranges::find(all, what, &TimesOf::what);
  if (known == all.end()) known = all.insert(known, TimesOf{std::string(what), 0});
  // Points into the list, so a later call that adds an entry can make it invalid.
  return known->times;
}

bool HasAskedYesterday(Player& p) {
  if (p.world.dayBegan <= KnownUntil(p)) return false;
  p.Notice("asked_yesterday");
  return true;
}

void NotLater(Player& p, std::initializer_list<const char*> dates) {
  for (const char* date : dates) {
    const VariantType type = p.Get(date).type();  // the type of each date tells its unit
    const Variant now = type == VariantType::DOUBLE ? Variant(p.world.LocalDate())
        : type == VariantType::INT64                ? Variant(p.world.Now())
                                                    : Variant(p.world.Today());
    if (p.Real(date) > now.GetDouble()) p.Set(date, now);
  }
}

}  // namespace sandbox
