/*
 * Turns bonuses to properties into texts, sums and power. A packed number is split by
 * GetPropertyType and GetPropertyValue; the property's row then gives the name and tells whether
 * the amount is a percentage. Packed percentages are hundredths of a percent, while those in an
 * object's record are fractions, so GetProStr formats the first and GainAmount the second. Later
 * functions add up the bonuses of an equipment place and weigh properties for power.
 */
#include "tables/property_texts.h"

#include <cmath>

#include "core/texts/language.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "records/equipment.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/formulas.h"
#include "tables/properties.h"
#include "tables/roles.h"

namespace GameItemUtil {
static Row<RolePropCfg> OwnRow(int id) { return ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(id); }
// Follows a category for one step only. If the category has no row, the result is null even for a
// known property.
static Row<RolePropCfg> ShownRow(int id) {
  auto row = OwnRow(id);
  return row && row->Category != 0 ? OwnRow(row->Category) : row;
}
static bool IsPercent(const Row<RolePropCfg>& row) { return row && row->IsPercent == 1; }

int GetPropertyType(int64_t packed) {
  // Drops digits from the right until three remain: 101250 becomes 10125, 1012, then 101.
  if (packed < 100) return 0;
  while (packed >= 1000) packed /= 10;
  return int(packed);
}
int GetPropertyValue(int64_t packed) {
  // Below 100 the whole number is the amount, and a negative one becomes 0. Otherwise place grows
  // until three digits are left in front: for 101250 it stops at 1000, and the remainder is 250. A
  // bare 101 gives 0.
  if (packed < 100) return int(std::max<int64_t>(packed, 0));
  int64_t place = 1;
  while (packed / place >= 1000) place *= 10;
  return int(packed % place);
}


std::string GetPropertyName(int id) {
  auto row = ShownRow(id);
  return row ? row->Property : "";
}
std::string GetPropertyName(int64_t packed) { return GetPropertyName(GetPropertyType(packed)); }
std::optional<std::string> GetPropertyLanguageByType(int id) {
  auto row = ShownRow(id);
  return row ? std::optional(GetLanguage(row->Property)) : std::nullopt;
}
std::optional<std::string> GetPropertyLanguage(int64_t packed) {
  return GetPropertyLanguageByType(GetPropertyType(packed));
}
std::string GetPropName(int id) { return GetPropertyLanguageByType(id).value_or(""); }
std::string GetProp(int style) { return GetLanguage("tricksprop_" + std::to_string(style)); }


static std::string Fixed(float value, int decimals) { return FormatNumber(value, "F" + std::to_string(decimals)); }

std::string GetPropValueContent(int id, int value, int decimals) {
  auto row = ShownRow(id);
  if (!row) return "";
  return IsPercent(row) ? Fixed(float(value) / 100, decimals) + "%" : std::to_string(value);
}
std::string GetProStr(int id, float value) {
  // Asks the property's own row, not its category's as GetPropValueContent does. An unknown
  // property gets a plain number.
  if (IsPercent(OwnRow(id))) return Fixed(value / 100, 2) + "%";
  return std::trunc(value) == value ? std::to_string(int64_t(value)) : NumberText(value);
}
std::string GetProStr(int64_t packed) { return GetProStr(GetPropertyType(packed), float(GetPropertyValue(packed))); }

std::optional<std::string> GetPropertyFullFormat(int64_t packed, std::string_view format, int decimals) {
  auto row = ShownRow(GetPropertyType(packed));
  if (!row) return std::nullopt;
  const int value = GetPropertyValue(packed);
  if (!IsPercent(row)) return Format(format, {GetLanguage(row->Property), value});
  // The sign goes after the finished text, so the amount has to come last in the format.
  return Format(format, {GetLanguage(row->Property), Fixed(float(value) / 100, decimals)}) + "%";
}

static bool IsPercent(const std::string& property) {
  return ConfigManager::Get<RolePropCfgLoader>()->GetConfig(property) == 1;
}
// Takes a fraction: 0.05 becomes 5.00%. Other amounts lose their decimals, so 12.9 becomes 12.
std::string GainAmount(const std::string& property, float value, int decimals) {
  return IsPercent(property) ? Fixed(value * 100, decimals) + "%" : std::to_string(int64_t(value));
}
std::vector<Gain> GainsOf(const Ref<NetObject>& thing, std::string_view record, int decimals) {
  std::vector<Gain> gains;
  // Column 0 holds the property's key, column 1 the amount. A null object gives an empty list.
  for (int row = 0; thing && row < thing->GetRecordRowNum(record); ++row) {
    const std::string property = thing->GetRecordValue(record, row, 0).GetString();
    const float value = thing->GetRecordValue(record, row, 1).GetFloat();
    gains.push_back({property, GetLanguage(property), GainAmount(property, value, decimals), value});
  }
  return gains;
}
std::string GainLines(const Ref<NetObject>& thing, std::string_view between) {
  std::string lines;
  for (const Gain& gain : GainsOf(thing)) lines += (lines.empty() ? "" : std::string(between)) + gain.Line();
  return lines;
}

std::vector<std::pair<int, int>> GetDicTotalFromPropList(const std::vector<int64_t>& packed) {
  std::vector<std::pair<int, int>> totals;
  for (int64_t each : packed) {
    // Searching a vector keeps the properties in the order in which they first appear.
    auto known = std::ranges::find(totals, GetPropertyType(each), &std::pair<int, int>::first);
    if (known == totals.end()) totals.emplace_back(GetPropertyType(each), GetPropertyValue(each));
    else known->second += GetPropertyValue(each);
  }
  return totals;
}

// ---- equipment with the bonus of its part

void GetNextPropInfo(std::vector<Prop_Info>& lines, int64_t packed, float part, float next) {
  auto row = OwnRow(GetPropertyType(packed));
  if (!row) return;
  const int total = int(std::round(part)), value = GetPropertyValue(packed);
  // Properties of one category share a line. With plain amounts 100 and 200 and a place bonus of
  // 20, the first call writes "120" and the second makes it "120~220", so the lowest must come
  // first.
  if (row->Category > 0)
    for (Prop_Info& line : lines) {
      if (line.Category != row->Category) continue;
      line.propname = GetPropName(row->Category);  // from the lowest to the highest
      line.propvalue += "~" + std::to_string(value + line.total);
      return;
    }
  const std::string amount =
      IsPercent(row) ? NumberText(float(total + value) / 100) + "%" : std::to_string(total + value);
  lines.push_back({GetLanguage(row->Property), amount, row->Category,
      next > 0 ? Format("+{0}", {int(std::round(next))}) : "", total});
}

std::vector<Prop_Info> GetEquipPropAddPartList(const EquipMainCfg& equipment, int place) {
  std::vector<Prop_Info> lines;
  Ref<NetObject> player = MainPlayer();
  if (!player) return lines;
  const PartLevels raised = PartLevels::Of(player)[place];
  auto formulas = ConfigManager::Get<FormulaCfgLoader>();
  auto gains = [&](int level, size_t k) {
    auto row = formulas->GetConfig(equipment.FormulaID, level);
    return row ? float(GetPropertyValue(ParseLong(*row->UpgradeValues()[k]))) : 0;
  };
  const int64_t properties[] = {equipment.AddProp0, equipment.AddProp1, equipment.AddProp2, equipment.AddProp3,
      equipment.AddProp4, equipment.AddProp5};
  for (size_t k = 0; k < 6; ++k) {
    if (properties[k] <= 0) continue;
    float sum = 0;
    // The row for level n holds the step from n to n + 1, so level 3 adds up rows 0, 1 and 2.
    // Levels above MaxPartValue add nothing, and the bonus in the player's PartLevels caps the
    // sum.
    for (int done = 0; done < std::min(raised.level, equipment.MaxPartValue); ++done) sum += gains(done, k);
    GetNextPropInfo(lines, properties[k], std::min(sum, raised.prop[k]),
        raised.level < equipment.MaxPartValue ? gains(raised.level, k) : 0);
  }
  return lines;
}

// ---- power

// A row for "Atk" also counts for AtkAdd, AtkMul, TotalAtkAdd and TotalAtkMul.
static bool CountsFor(const FightCapacityCfg& weight, const std::string& property) {
  for (const char* form : {"{0}", "{0}Add", "{0}Mul", "Total{0}Add", "Total{0}Mul"})
    if (property == Format(form, {weight.DesProp})) return true;
  return false;
}
int PowerFrom(const std::string& property, float value) {
  int power = 0;
  for (auto& [id, weight] : ConfigManager::Get<FightCapacityCfgLoader>()->GetData())
    if (CountsFor(weight, property)) power += int(value * weight.Mul);
  return power;
}
static float PowerOf(int id, float value) {
  auto row = OwnRow(id);
  if (!row) return 0;
  const std::string name = GetPropertyName(id);
  // The first weight that names the property decides, where PowerFrom adds up all of them.
  // Fractions stay, since the callers cut only the sum.
  for (auto& [key, weight] : ConfigManager::Get<FightCapacityCfgLoader>()->GetData())
    if (CountsFor(weight, name)) return (IsPercent(row) ? value / 100 : value) * weight.Mul;
  return 0;
}
int GetFightPowerByPropList(const std::vector<int64_t>& packed) {
  float power = 0;
  for (int64_t each : packed)
    if (each > 0) power += PowerOf(GetPropertyType(each), float(GetPropertyValue(each)));
  return int(power);
}
int GetFightPowerByPropList(const std::vector<PropInfo>& properties) {
  float power = 0;
  for (const PropInfo& each : properties) power += PowerOf(each.propName, each.propValue);
  return int(power);
}

int GetPlayerAtk(const Ref<NetObject>& player) {
  if (!player) return 0;
  auto prop = [&](const char* name) { return double(player->GetPropFloat(name)); };
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player->Get(prop::RoleKey));
  if (!role || role->AttackType < 0 || role->AttackType > 1) return 0;
  const double highest =
      role->AttackType == 1 ? prop("MaxMagAtk") + prop("MaxMagAtkAdd") : prop("MaxPhyAtk") + prop("MaxPhyAtkAdd");
  // TotalAtkMul raises only TotalAtkAdd; AtkMul raises the rest. With Atk 100, AtkAdd 20, a
  // highest attack of 80 and AtkMul 0.5 the rest is 300; TotalAtkAdd 40 with TotalAtkMul 0.25 adds
  // 50, which makes 350.
  return int((1 + prop("TotalAtkMul")) * prop("TotalAtkAdd") +
      (1 + prop("AtkMul")) * (prop("Atk") + prop("AtkAdd") + highest));
}
int GetPlayerDef(const Ref<NetObject>& player) {
  if (!player) return 0;
  auto prop = [&](const char* name) { return double(player->GetPropFloat(name)); };
  return int((1 + prop("DefMul")) * (prop("Def") + prop("DefAdd")) + (1 + prop("TotalDefMul")) * prop("TotalDefAdd"));
}
}  // namespace GameItemUtil
