#include "sandbox/answers/role/growth.h"

#include <stdexcept>

#include "core/config/system_cfg.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/player.h"
#include "tables/honours.h"
#include "tables/items.h"
#include "tables/properties.h"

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

// ---- strength

void Gains::Add(const std::vector<PropInfo>& gains, float times) {
  for (const PropInfo& each : gains) all.push_back({each.propName, each.propValue * times});
}
void Gains::Add(std::string_view property, float value) {
  if (const int number = NumberOf(property)) all.push_back({number, value});
}
void Gains::AddGrade(int list) {
  if (auto row = ConfigManager::Get<GradePropCfgLoader>()->GetConfig(list)) Add(row->PropList);
}

static std::vector<PropInfo> AllGains(Player& p) {
  Gains gains;
  Growing(p, gains);
  return gains.all;
}

namespace {
struct Growth {  // in his properties already; others add to them too
  FIELD(int, Atk);
  FIELD(int, Def);
  FIELD(int, MaxHP);
  FIELD(int, MaxMP);
  FIELD(int, AtkMul);  // hundredths of a percent
  FIELD(int, DefMul);
  FIELD(int, MaxHPMul);
  FIELD(int, CritRate);
  FIELD(int, Hit);
  FIELD(int, Dodge);
  FIELD(float, AtkSpeed);
};
}  // namespace

int64_t PowerOfGrowth(Player& p) { return GameItemUtil::GetFightPowerByPropList(AllGains(p)); }

void Grow(Player& p) {
  std::map<std::string, float> sums;
  for (const PropInfo& gain : AllGains(p))
    if (auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(gain.propName)) {
      const std::string& name = property->Property;
      sums[name == "MaxPhyAtk" || name == "MaxMagAtk" ? "Atk" : name] += gain.propValue;
    }
  Growth& given = p.State<Growth>();
  const auto healthBefore = int64_t(Total(p, "MaxHP"));
  for (auto [name, before] : {std::pair("AtkMul", &given.AtkMul), {"DefMul", &given.DefMul},
           {"MaxHPMul", &given.MaxHPMul}, {"CritRate", &given.CritRate}}) {
    const int now = int(sums[name]), more = now - std::exchange(*before, now);
    if (more != 0) p.Set(name, p.Real(name) + more / 10000.0);
  }
  for (auto [name, before] : {std::pair("Atk", &given.Atk), {"Def", &given.Def}, {"MaxHP", &given.MaxHP},
           {"MaxMP", &given.MaxMP}, {"Hit", &given.Hit}, {"Dodge", &given.Dodge}}) {
    const int now = int(sums[name]), more = now - std::exchange(*before, now);
    if (more != 0) p.Add(std::string(name) + "Add", more);
    if (before == &given.MaxMP && more != 0)
      p.Set("MP", more > 0 ? p.Long("MP") + more : std::min(p.Long("MP"), int64_t(Total(p, "MaxMP"))));
  }
  if (const float more = sums["AtkSpeed"] - std::exchange(given.AtkSpeed, sums["AtkSpeed"]); more != 0)
    p.Set("AtkSpeedAdd", p.Real("AtkSpeedAdd") + more);
  const int64_t health = int64_t(Total(p, "MaxHP")) - healthBefore;
  if (health > 0) Gain(p, health);
  if (health < 0 && p.Long("HP") > 1) p.Set("HP", std::max<int64_t>(1, p.Long("HP") + health));
  Dress(p);
}

}  // namespace sandbox
