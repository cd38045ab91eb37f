/*
 * Adds what VIP allows to a page's own limit; pages without an entry give 0.
 */
#include "services/finds_today.h"

#include "net/net_object_manager.h"
#include "services/vip.h"
#include "tables/boss_areas.h"

namespace FindsToday {
int Allowed(int page) {
  const auto finds = BossAreas::FindsOf(page);
  return finds ? finds->most + VipInfoManager::Allowed(finds->more) : 0;
}
}  // namespace FindsToday
