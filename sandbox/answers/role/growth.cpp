#include "sandbox/answers/role/growth.h"

#include <stdexcept>

#include "core/config/system_cfg.h"
#include "tables/items.h"

namespace sandbox {

Amounts CostOf(int consume) {
  auto row = ConfigManager::Get<CommonConsumeLoader>()->GetConfig(consume);
  if (!row) throw std::runtime_error("common_consume has no row " + std::to_string(consume));
  Amounts cost;
  for (const CapitalInfo& money : row->capitals) cost.emplace_back(-money.capital_type, money.capital_value);
  for (const ItemInfo& thing : row->items) cost.emplace_back(thing.configid, thing.number);
  return cost;
}
Amounts AmountsOf(std::string_view things) { return GameItemUtil::AnalyseItemString(things); }
std::string SystemValue(std::string_view domain, std::string_view key) { return ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig(domain, key); }

}  // namespace sandbox
