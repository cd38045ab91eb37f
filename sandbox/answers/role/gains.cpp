/*
 * Converts gains between the packed numbers of tables, lists of PropInfo with numbered properties,
 * and rows of an object's record with property names. Unpack and Pack handle the numbers, SetGains
 * and GainsOf the records. Percentages change scale on the way: 500 in a list is 0.05 in a record.
 */
#include "sandbox/answers/role/gains.h"

#include <cmath>

#include "sandbox/world/server_object.h"
#include "tables/properties.h"

namespace sandbox {

std::vector<PropInfo> Unpack(const std::vector<int64_t>& packed) {
  std::vector<PropInfo> gains;
  // Zero marks an unused entry here, so it is skipped, as are negative ones.
  for (int64_t each : packed)
    if (each > 0) gains.push_back({GameItemUtil::GetPropertyType(each), float(GameItemUtil::GetPropertyValue(each))});
  return gains;
}
// Joins the digits of both numbers: property 101 with 250.9 becomes 101250, as fractions are cut
// off. Property numbers below 100 and values below 1 give 0, which Unpack skips.
int64_t Pack(const PropInfo& gain) {
  return gain.propName < 100 || gain.propValue < 1
      ? 0
      : ParseLong(std::to_string(gain.propName) + std::to_string(int64_t(gain.propValue)));
}

int NumberOf(std::string_view property) {
  for (auto& [name, row] : ConfigManager::Get<RolePropCfgLoader>()->GetData())
    if (name == property) return row.ID;
  return 0;
}

constexpr float whole = 10'000;  // 100% as tables pack it
static bool IsPercent(std::string_view property) {
  return ConfigManager::Get<RolePropCfgLoader>()->GetConfig(std::string(property)) == 1;
}

float UnitOf(int property) {
  auto row = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(property);
  return row && IsPercent(row->Property) ? whole : 1;
}

void SetGains(ServerObject& object, const std::vector<PropInfo>& gains, std::string_view record) {
  // Reuses the rows there are: surplus ones go from the end, the others are overwritten, and
  // missing ones are added. An unknown property still takes a row, so row and list position stay
  // equal.
  Records given = object.Record(record);
  while (given.Count() > int(gains.size())) given.Remove(given.Count() - 1);
  for (size_t row = 0; row < gains.size(); ++row) {
    auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(gains[row].propName);
    const std::string key = property ? property->Property : "";
    const float amount = IsPercent(key) ? gains[row].propValue / whole : gains[row].propValue;
    if (int(row) == given.Count()) given.Add({key, amount});
    else {
      given.Set(int(row), 0, key);
      given.Set(int(row), 1, amount);
    }
  }
}
std::vector<PropInfo> GainsOf(ServerObject& object, std::string_view record) {
  std::vector<PropInfo> gains;
  Records given = object.Record(record);
  for (int row = 0; row < given.Count(); ++row) {
    const std::string& key = given.Get(row, 0).GetString();
    const float amount = given.Get(row, 1).GetFloat();
    // Rounding undoes float errors, so that 0.05 comes back as exactly 500. Names without a number
    // are left out.
    if (const int property = NumberOf(key))
      gains.push_back({property, IsPercent(key) ? std::round(amount * whole) : amount});
  }
  return gains;
}

}  // namespace sandbox
