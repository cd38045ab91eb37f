/*
 * Recomputes a player's strength in full whenever Grow is called. Grow collects gains from the
 * features through Growing and those of the gear through AddWorn, and SumsOf adds them up by
 * property. Give then writes just the difference from the last time, which Growth remembers, so
 * repeated calls don't pile up. Finally health and energy get their old share of the new maximum,
 * and the fight power is set.
 */
#include "sandbox/answers/role/growth.h"

#include <stdexcept>

#include "sandbox/answers/answers.h"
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
  return *row;
}
Amounts AmountsOf(std::string_view things) { return GameItemUtil::AnalyseItemString(things); }

// ---- strength

void Gains::Add(const std::vector<PropInfo>& gains, float times) {
  for (const PropInfo& each : gains) all.push_back({each.propName, each.propValue * times});
}
// Names that aren't in the property table are dropped silently.
void Gains::Add(std::string_view property, float value) {
  if (const int number = NumberOf(property)) all.push_back({number, value});
}
// This table writes 5% as 0.05, so UnitOf turns it into 500, the scale of all other gains.
void Gains::AddGrade(int list) {
  if (auto row = ConfigManager::Get<GradePropCfgLoader>()->GetConfig(list))
    for (const PropInfo& each : row->PropList) all.push_back({each.propName, each.propValue * UnitOf(each.propName)});
}

namespace {
struct Growth {  // what Grow has added to the player's properties; other features add to them, too
  FIELD(int, Atk);
  FIELD(int, Def);
  FIELD(int, MaxHP);
  FIELD(int, MaxMP);
  FIELD(int, AtkMul);  // in hundredths of a percent
  FIELD(int, DefMul);
  FIELD(int, MaxHPMul);
  FIELD(int, CritRate);
  FIELD(int, MoveSpeedMul);
  FIELD(int, Hit);
  FIELD(int, Dodge);
  // A float, because the whole numbers used for the others would cut off fractions of the speed.
  FIELD(float, AtkSpeed);
};

// Returns the sums by property. Of an attack range only the upper end counts; the range is just for display.
std::map<std::string, float> SumsOf(const Gains& gains) {
  std::map<std::string, float> sums;
  for (const PropInfo& gain : gains.all)
    if (auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(gain.propName)) {
      const std::string& name = property->Property;
      // Both kinds of attack feed one sum: MaxPhyAtk 100, MaxMagAtk 40 and Atk 10 give Atk 150.
      sums[name == prop::MaxPhyAtk || name == prop::MaxMagAtk ? "Atk" : name] += gain.propValue;
    }
  sums.erase("MinPhyAtk");
  sums.erase("MinMagAtk");
  return sums;
}
// Changes a property by what is new in the sum and leaves the parts of other features alone. If
// 100 was given, the property is 150 and the sum is now 130, it becomes 180. `unit` scales only
// what is written; `given` stays in the scale of the sum.
template <class T>
void Give(Player& p, const char* property, T& given, float sum, double unit = 1) {
  const T now = T(sum), more = now - std::exchange(given, now);
  if (more != 0) p.Set(property, p.Real(property) + double(more) * unit);
}

// Health and energy keep their percentage when the maximum changes.
double ShareOf(Player& p, const char* has, const char* most) {
  // The maximum counts as at least 1 to avoid a division by zero, and the share is never above 1.
  return std::min(1.0, p.Real(has) / std::max(1.0, std::floor(Total(p, most))));
}
// Half of 1000 becomes 600 when the maximum grows to 1200. Who has 0 stays at 0, and who has more
// keeps at least 1.
void KeepShare(Player& p, const char* has, const char* most, double share) {
  const int64_t before = p.Long(has), now = std::max(1ll, std::llround(std::floor(Total(p, most)) * share));
  if (before > 0 && before != now) p.Set(has, now);
}
}  // namespace

void Grow(Player& p) {
  constexpr double percent = 0.0001;
  Gains gains;
  Growing(p, gains);
  Gains ofWorn;
  TakeUpBestWeapon(p);
  const int64_t wornPower = AddWorn(p, ofWorn);
  std::map<std::string, float> own = SumsOf(gains), worn = SumsOf(ofWorn);
  // Indexing the map yields 0 for a missing property. Give needs that 0 to take back what a lost
  // gain had added.
  auto both = [&](const std::string& property) { return own[property] + worn[property]; };

  // Has to come before the first Give, while the old maximum still holds.
  const double health = ShareOf(p, "HP", "MaxHP"), energy = ShareOf(p, "MP", "MaxMP");
  Growth& given = p.State<Growth>();
  Give(p, "AtkAdd", given.Atk, own["Atk"]);
  Give(p, "DefAdd", given.Def, own["Def"]);
  Give(p, "MaxHPAdd", given.MaxHP, own["MaxHP"]);
  Give(p, "MaxMPAdd", given.MaxMP, own["MaxMP"]);
  // The gear's sums are written whole, not as differences, so anything else added to these four
  // properties is lost here.
  p.Set({{"TotalAtkAdd", int64_t(worn["Atk"])}, {"TotalDefAdd", int64_t(worn["Def"])},
      {"TotalMaxHPAdd", int64_t(worn["MaxHP"])}, {"TotalMaxMPAdd", int64_t(worn["MaxMP"])}});
  Give(p, "AtkMul", given.AtkMul, both("AtkMul"), percent);
  Give(p, "DefMul", given.DefMul, both("DefMul"), percent);
  Give(p, "MaxHPMul", given.MaxHPMul, both("MaxHPMul"), percent);
  Give(p, "CritRate", given.CritRate, both("CritRate"), percent);
  Give(p, "MoveSpeedMul", given.MoveSpeedMul, both("MoveSpeedMul"), percent);
  Give(p, "HitAdd", given.Hit, both("Hit"));
  Give(p, "DodgeAdd", given.Dodge, both("Dodge"));
  Give(p, "AtkSpeedAdd", given.AtkSpeed, both("AtkSpeed"));
  KeepShare(p, "HP", "MaxHP", health);
  KeepShare(p, "MP", "MaxMP", energy);

  constexpr int ofLevel = 20;
  const int64_t lent = p.State<LentPower>().power, ofGains = GameItemUtil::GetFightPowerByPropList(gains.all);
  // Lent power replaces the whole calculation. Otherwise each level counts 20, so level 50 adds
  // 1000 to the power of gains and gear.
  p.Set(prop::FightPower, lent > 0 ? lent : ofLevel * p.Get(prop::Level) + ofGains + wornPower);
  ShowClothes(p);
}

ANSWERS {
  When(SceneEntered, Grow);  // something may have ended while the server was off
  When(LevelReached, [](Player& p, int level) {
    // Skips levels that the player has already passed, so that several levels at once need just
    // one Grow.
    if (level == p.Get(prop::Level)) Grow(p);
  });
}

}  // namespace sandbox
