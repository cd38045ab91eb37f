#include "sandbox/answers/role/growth.h"

#include <stdexcept>

#include "core/config/system_cfg.h"
#include "records/honours.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/player.h"
#include "tables/honours.h"
#include "tables/items.h"
#include "tables/meridians.h"
#include "tables/potential.h"
#include "tables/properties.h"
#include "tables/style_growth.h"
#include "tables/talents.h"
#include "tables/transfers.h"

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


// ---- strength

namespace {
using Gains = std::vector<PropInfo>;

void Add(Gains& gains, int64_t packed) {
  if (packed > 0) gains.push_back({GameItemUtil::GetPropertyType(packed), float(GameItemUtil::GetPropertyValue(packed))});
}
void AddList(Gains& gains, int list) {  // of a grade or a title
  if (auto row = ConfigManager::Get<GradePropCfgLoader>()->GetConfig(list)) gains.insert(gains.end(), row->PropList.begin(), row->PropList.end());
}
void AddPoints(Gains& gains, Player& p) {
  for (auto& [id, gain] : ConfigManager::Get<RolePropertyConversionCfgLoader>()->GetData())
    for (auto& [name, property] : ConfigManager::Get<RolePropCfgLoader>()->GetData())
      if (name == gain.DesProp && (gain.Prof == 0 || gain.Prof == p.Int("Prof"))) gains.push_back({property.ID, gain.Mul * float(p.Int(gain.Base + "Add"))});
}
void AddMeridians(Gains& gains, Player& p) {
  Records pulses = p.Record("pulse_rec");
  for (int at = 0; at < pulses.Count(); ++at) {
    auto row = ConfigManager::Get<PulseMainCfgLoader>()->GetConfig(pulses.Get(at, 0).GetInt());
    if (!row || !pulses.Get(at, 2).GetInt()) continue;
    Add(gains, row->AddProp1), Add(gains, row->AddProp2);
    for (int level = 1; level < pulses.Get(at, 1).GetInt(); ++level)
      if (auto step = ConfigManager::Get<PulseStrongLoader>()->GetConfig(row->UpGradeID, level)) Add(gains, step->UpgradeProp1), Add(gains, step->UpgradeProp2);
  }
}
void AddSkills(Gains& gains, Player& p) {  // without what everybody begins with
  constexpr int FirstStyles = 3;
  Records styles = p.Record("faction_active_rec"), places = p.Record("skill_slot_rec");
  for (int row = FirstStyles; row < styles.Count(); ++row)
    if (auto master = ConfigManager::Get<RoutineMasterLoader>()->GetConfig(styles.Get(row, 0).GetInt(), 1)) for (int64_t packed : master->PropList) Add(gains, packed);
  for (int place = 0; place < places.Count(); ++place)
    if (const int level = places.Get(place, 1).GetInt(); level > 1)
      if (auto row = ConfigManager::Get<SkillSlotLevelCfgLoader>()->GetCfg(place + 1, level)) Add(gains, row->upProp1), Add(gains, row->upProp2);
}

void AddTalents(Gains& gains, Player& p) {
  Records talents = p.Record("GiftRec");
  for (int row = 0; row < talents.Count(); ++row)
    if (auto talent = ConfigManager::Get<GeniusSkillLoader>()->GetValue(talents.Get(row, 0).GetInt())) Add(gains, ParseLong(talent->GeniusEffect));
}

Gains GainsOf(Player& p) {
  Gains gains;
  if (auto grade = ConfigManager::Get<GradeMainCfgLoader>()->GetConfig(p.Int("GradeID"))) AddList(gains, grade->GradePropID);
  auto titles = ConfigManager::Get<TitleMainCfgLoader>();
  for (const Titles& own : Titles::Of(p)) if (auto title = titles->GetConfig(own.title)) AddList(gains, title->ActivePropID);
  if (auto title = titles->GetConfig(p.Int("UsePropTitleID"))) AddList(gains, title->UsePropID);
  for (int stage = 1; stage <= p.Int("TransferProfessionLevel"); ++stage)
    if (auto row = ConfigManager::Get<TransferProfessionCfgLoader>()->GetConfig(stage)) for (int packed : row->PropAddList) Add(gains, packed);
  for (int step = 1; step <= p.Int("TransferSoul"); ++step)
    for (int64_t packed : ConfigManager::Get<SoulAwakeCfgLoader>()->GetPropList(step)) Add(gains, packed);
  AddPoints(gains, p);
  AddMeridians(gains, p);
  AddSkills(gains, p);
  AddTalents(gains, p);
  const Gains others = GainsOfCompanions(p);
  gains.insert(gains.end(), others.begin(), others.end());
  return gains;
}

struct Growth {  // in his properties already; others add to them too
  FIELD(int, Atk);
  FIELD(int, Def);
  FIELD(int, MaxHP);
  FIELD(int, MaxMP);
  FIELD(int, AtkMul);  // hundredths of a percent
  FIELD(int, DefMul);
  FIELD(int, MaxHPMul);
  FIELD(int, Hit);
  FIELD(int, Dodge);
  FIELD(float, AtkSpeed);
};
}  // namespace

int64_t PowerOfGrowth(Player& p) { return GameItemUtil::GetFightPowerByPropList(GainsOf(p)); }

void Grow(Player& p) {
  std::map<std::string, float> sums;
  for (const PropInfo& gain : GainsOf(p))
    if (auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(gain.propName)) {
      const std::string& name = property->Property;
      sums[name == "MaxPhyAtk" || name == "MaxMagAtk" ? "Atk" : name] += gain.propValue;
    }
  Growth& given = p.State<Growth>();
  const auto healthBefore = int64_t(Total(p, "MaxHP"));
  for (auto [name, before] : {std::pair("AtkMul", &given.AtkMul), {"DefMul", &given.DefMul}, {"MaxHPMul", &given.MaxHPMul}}) {
    const int now = int(sums[name]), more = now - std::exchange(*before, now);
    if (more != 0) p.Set(name, p.Real(name) + more / 10000.0);
  }
  for (auto [name, before] : {std::pair("Atk", &given.Atk), {"Def", &given.Def}, {"MaxHP", &given.MaxHP}, {"MaxMP", &given.MaxMP}, {"Hit", &given.Hit}, {"Dodge", &given.Dodge}}) {
    const int now = int(sums[name]), more = now - std::exchange(*before, now);
    if (more != 0) p.Add(std::string(name) + "Add", more);
    if (more > 0 && before == &given.MaxMP) p.Add("MP", more);
  }
  if (const float more = sums["AtkSpeed"] - std::exchange(given.AtkSpeed, sums["AtkSpeed"]); more != 0) p.Set("AtkSpeedAdd", p.Real("AtkSpeedAdd") + more);
  const int64_t health = int64_t(Total(p, "MaxHP")) - healthBefore;
  if (health > 0) Gain(p, health);
  if (health < 0 && p.Long("HP") > 1) p.Set("HP", std::max<int64_t>(1, p.Long("HP") + health));
  Dress(p);
}

}  // namespace sandbox
