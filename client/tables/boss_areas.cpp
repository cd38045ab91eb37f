/*
 * Answers questions about the areas with angry bosses: entry prices, daily limits and anger per
 * kill. A fixed table ties each area to its page, event kind and settings domain, and the lookups
 * by event, page or scene scan it. Prices and the areas' kill limits are parsed from the system
 * settings at each call. A boss leads to its page through its rule.
 */
#include "tables/boss_areas.h"

#include "core/config/system_cfg.h"
#include "tables/rules.h"

using enum ActionType;
// Filled by position, so the order must match the fields of BossArea. The first area has no kill
// counter, so FindsOf gives no limit for its page 4.
static const BossArea areas[] = {{4, EventDefine::FORBIDDEN_AREA, "ForbiddenArea", "ForbiddenAreaCount",
                                     "ForbiddenAreaTick", nullptr, VIP_TYPE_FORBIDDEN_AREA_COUNT, VIP_TYPE_ERROR},
    {6, EventDefine::LoseTower, "LostTower", "LoseTowerCount", "LoseTowerTick", "LoseTowerBossCount",
        VIP_TYPE_LOSE_TOWER_COUNT, VIP_TYPE_LOSE_TOWER_BOSS_COUNT},
    {5, EventDefine::Frozen_Snow, "FrozenSnow", "FrozenSnowCount", "FrozenSnowTick", "FrozenSnowBossCount",
        VIP_TYPE_FROZEN_SNOW_COUNT, VIP_TYPE_FROZEN_SNOW_BOSS_COUNT}};

static const BossArea* First(const auto& fits) {
  auto found = std::ranges::find_if(areas, fits);
  return found == std::end(areas) ? nullptr : found;
}

int BossArea::Setting(std::string_view key) const { return ParseInt(SystemValue(domain, key)); }
bool BossArea::Has(int scene) const {
  const std::string scenes = SystemValue(domain, "SceneID");
  return std::ranges::any_of(Split(scenes, ';'), [&](std::string_view id) { return id == std::to_string(scene); });
}

namespace BossAreas {
const BossArea* Of(const RuleCfg& event) {
  const auto kind = EventDefine(event.Int("EventDefine"));
  return First([&](const BossArea& area) { return area.kind == kind; });
}
const BossArea* OfPage(int page) {
  return First([&](const BossArea& area) { return area.page == page; });
}
const BossArea* OfScene(int scene) {
  return First([&](const BossArea& area) { return area.Has(scene); });
}

std::optional<FindsADay> FindsOf(int page) {
  constexpr int valley = 1;
  // The valley isn't in the table above, so its limit is built here.
  if (page == valley) return FindsADay{"Fatigue", MostTired, VIP_TYPE_ERROR, "lair_tired"};
  const BossArea* area = OfPage(page);
  if (!area || !area->kills) return {};
  return FindsADay{area->kills, area->Setting("PlayBossCount"), area->moreKills, "lair_enough"};
}
int PageOf(int boss) {
  const Row<BossCloneCfg> row = ConfigManager::Get<BossCloneLoader>()->GetConfigByID(RuleOfBoss(boss));
  return row ? row->PageType : 0;
}

std::vector<CostInfo> CostsOf(const BossArea& area) {
  std::vector<CostInfo> costs;
  const std::string tiers = SystemValue(area.domain, "CostValue");
  for (std::string_view tier : Split(tiers, ';'))
    if (const auto fields = Split(tier, ','); fields.size() == 3)
      costs.push_back({ParseInt(fields[0]), ParseInt(fields[1]), ParseInt(fields[2])});
  return costs;
}
std::optional<CostInfo> CostOfNext(const BossArea& area, int entriesUsed) {
  // Takes the first tier above the entries used, so tiers must ascend. With "2,0,0;5,20210001,3",
  // one used entry makes the next free, two make it cost 3 of item 20210001, and five give none,
  // as no tier is left.
  for (const CostInfo& cost : CostsOf(area))
    if (cost.curCount > entriesUsed) return cost.itemID < 1 ? std::nullopt : std::optional(cost);
  return std::nullopt;
}

std::optional<int> AngerOf(int boss) {
  auto rules = ConfigManager::Get<RuleConfigCfgLoader>();
  for (int number : {2020202, 2020201, 2020203, 2020204, 2020205, 2020206, 2020207, 2020208, 2020209, 2020210, 2020211,
           2020212, 2020213}) {
    const Ref<RuleCfg> rule = rules->GetRuleCfgByName(Format("{0}_35", {number}));
    if (!rule || rule->Int("config") != boss) continue;
    for (auto& change : rule->RecursiveFindChildByExecute("exe_modify_property"))
      if (change->GetProp("prop") == "ForbiddenAreaTick") return change->Int("value");
    // The boss is listed but its rule doesn't change the anger; a boss that isn't listed gives
    // none instead.
    return 0;
  }
  return std::nullopt;
}

int LevelFor(int scene) { return SystemValueFor(scene, "world_boss", "boss_level"); }
}  // namespace BossAreas
