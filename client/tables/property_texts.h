#pragma once  // To write bonuses such as "Attack +250" as lines: GainsOf, GainLines
// To know a character's power: GetFightPowerByPropList
#include <optional>
#include <span>
#include <vector>

#include "base/members.h"
#include "records/equipment.h"

struct EquipMainCfg;
class NetObject;

// A bonus to a property of a character. Tables pack it into one number: the first three digits are the property, the
// others the amount. 101250 is 250 of the property 101. Numbers below 100 name no property.
struct PropInfo {
  FIELD(int, propName);
  FIELD(float, propValue);  // for percentages a fraction: 0.05 is 5 %
};

struct Prop_Info {  // a line about a piece of equipment and the level of its place
  std::string propname, propvalue;
  int Category = 0;
  std::string partvalue;  // the increase at the next level: "+12"
  int total = 0;          // the bonus of the place's current level
};

namespace GameItemUtil {
int GetPropertyType(int64_t packed);
int GetPropertyValue(int64_t packed);

// ---- names: texts for players, or their keys. Several properties may share the name of their category.
std::string GetPropName(int id);                                 // "" for an unknown property
std::string GetPropertyName(int64_t packed);                     // returns the key
std::string GetPropertyName(int id);
std::optional<std::string> GetPropertyLanguage(int64_t packed);  // none for an unknown property
std::optional<std::string> GetPropertyLanguageByType(int id);
std::string GetProp(int style);                                  // the strength of a fighting style

// ---- amounts: "250", or "2.50%"
std::string GetPropValueContent(int id, int value, int decimals);
std::string GetProStr(int id, float value);
std::string GetProStr(int64_t packed);
// `format` is a text such as "{0} +{1}", for the name and the amount.
std::optional<std::string> GetPropertyFullFormat(int64_t packed, std::string_view format, int decimals);

// ---- the bonuses of an item, as its record says: lines such as "Attack" and "250" or "5.00%"
struct Gain {
  std::string property, name, amount;  // `property` is a key
  float value = 0;                     // as in the record: 5 % is 0.05
  std::string Line() const { return name + "+" + amount; }
};
std::vector<Gain> GainsOf(
    const Ref<NetObject>& thing, std::string_view record = AddedProperties::Record, int decimals = 2);
std::string GainAmount(const std::string& property, float value, int decimals = 2);
std::string GainLines(const Ref<NetObject>& thing, std::string_view between = "\n");

// The sum for each property.
std::vector<std::pair<int, int>> GetDicTotalFromPropList(const std::vector<int64_t>& packed);
// `part` is a row of PartLevels.
std::vector<Prop_Info> GetEquipPropAddPartList(const EquipMainCfg& equipment, int part);
void GetNextPropInfo(std::vector<Prop_Info>& lines, int64_t packed, float part, float next);

// ---- power
// The power that a property such as "AtkAdd" adds: whole points for each weight that names it.
int PowerFrom(const std::string& property, float value);
int GetFightPowerByPropList(const std::vector<int64_t>& packed);
int GetFightPowerByPropList(const std::vector<PropInfo>& properties);
int GetPlayerAtk(const Ref<NetObject>& player);
int GetPlayerDef(const Ref<NetObject>& player);
}  // namespace GameItemUtil
