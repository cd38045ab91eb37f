#pragma once  // To write bonuses such as "Attack +250", line by line, and the power of a fighter: GainsOf, GainLines
#include <optional>
#include <span>
#include <vector>

#include "base/members.h"
#include "records/equipment.h"

struct EquipMainCfg;
class NetObject;

// A bonus to a property of a character, as tables pack it into one number: the first three digits are the
// property, the others how much. 101250 is 250 of the property 101; numbers below 100 name none.
struct PropInfo {
  FIELD(int, propName);
  FIELD(float, propValue);  // a part of one for percentages: 0.05 is 5 %
};

struct Prop_Info {  // a line about a piece of equipment and the level of its part
  std::string propname, propvalue;
  int Category = 0;
  std::string partvalue;  // what the next level adds: "+12"
  int total = 0;          // what the part gives already
};

namespace GameItemUtil {
int GetPropertyType(int64_t packed);
int GetPropertyValue(int64_t packed);

// ---- names, as players read them or as keys. Several properties may share the name of their category.
std::string GetPropName(int id);                                 // "" for an unknown one
std::string GetPropertyName(int64_t packed);                     // the key
std::string GetPropertyName(int id);
std::optional<std::string> GetPropertyLanguage(int64_t packed);  // none for an unknown one
std::optional<std::string> GetPropertyLanguageByType(int id);
std::string GetProp(int style);                                  // what a fighting style is good at

// ---- amounts: "250", or "2.50%"
std::string GetPropValueContent(int id, int value, int decimals);
std::string GetProStr(int id, float value);
std::string GetProStr(int64_t packed);
// "{0} +{1}" with the name and the amount.
std::optional<std::string> GetPropertyFullFormat(int64_t packed, std::string_view format, int decimals);

// ---- what a thing gives by itself, as its record says: one line, "Attack" and "250" or "5.00%"
struct Gain {
  std::string property, name, amount;  // the property's key comes first
  float value = 0;                     // as the record has it: 5 % are 0.05
  std::string Line() const { return name + "+" + amount; }
};
std::vector<Gain> GainsOf(
    const Ref<NetObject>& thing, std::string_view record = AddedProperties::Record, int decimals = 2);
std::string GainAmount(const std::string& property, float value, int decimals = 2);
std::string GainLines(const Ref<NetObject>& thing, std::string_view between = "\n");

std::vector<std::pair<int, int>> GetDicTotalFromPropList(const std::vector<int64_t>& packed);  // of each property
std::vector<Prop_Info> GetEquipPropAddPartList(const EquipMainCfg& equipment, int part);  // a row of PartLevels
void GetNextPropInfo(std::vector<Prop_Info>& lines, int64_t packed, float part, float next);

// ---- the power of a fighter, and what it comes from
int GetFightPowerByPropList(const std::vector<int64_t>& packed);
int GetFightPowerByPropList(const std::vector<PropInfo>& properties);
int GetPlayerAtk(const Ref<NetObject>& player);
int GetPlayerDef(const Ref<NetObject>& player);
}  // namespace GameItemUtil
