#pragma once
#include <array>

#include "core/config/loader_of.h"
#include "net/net_object.h"

// Runes. Players put them into the slots of their rune box.
struct RuneMainCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(int, Type);
  FIELD(int, MSType);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int64_t, AddProp3, "bonus");
  FIELD(std::string, UpgradeAddProp);
  FIELD(std::string, UpgradeAddProp1);
  FIELD(std::string, UpgradeAddProp2);
  FIELD(std::string, Script);
  FIELD(int, Color);
  NAMES(std::string, Photo, "picture");
  NAMES(int, UpCapitalType, "currency");
  FIELD(std::string, UpgradeExp);
  FIELD(int, ResolveID);
  NAMES(int, DropEffectID, "effect");
  NAMES(int, DropEffectID2, "effect");
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  NAMES(int, FormulaID, "rune_attribute_formula_cfg");
  NAMES(int, DecomposeCapitalType, "currency");
  FIELD(int, DecomposeValue);
  NAMES(std::string, ItemFunctionTips, "text");
  NAMES(std::string, HrefEvent, "link,");
  FIELD(int, PlaceType);
};

class RuneMainCfgLoader : public LoaderOf<RuneMainCfg, "rune_main_cfg"> {
 public:
  // the runes that can be used, by colour; white ones are left out
  std::map<int, std::vector<Row<RuneMainCfg>>> needInfoDic;
  static std::vector<int64_t> GetPropList(const RuneMainCfg& row);  // the packed properties that it gives

 private:
  void ReadRow(RuneMainCfg& row) override;
};

struct RuneAttributeFormulaCfg {  // formulas with "Level": the properties of a rune at that level
  FIELD(int, FormulaID);
  FIELD(std::string, UpgradeAddProp0);
  FIELD(std::string, UpgradeAddProp1);
  FIELD(std::string, UpgradeAddProp2);
  std::array<std::string, 3> UpgradeAddProp() const { return {UpgradeAddProp0, UpgradeAddProp1, UpgradeAddProp2}; }
};
using RuneAttributeFormulaCfgLoader =
    LoaderOf<RuneAttributeFormulaCfg, "rune_attribute_formula_cfg", &RuneAttributeFormulaCfg::FormulaID>;

struct MagicStampBoxCfg {  // the number of places for runes once a quest is done
  FIELD(int, ID);
  NAMES(int, TaskID, "task");
  FIELD(int, MsBoxCap);
};
class MagicStampBoxCfgLoader : public LoaderOf<MagicStampBoxCfg, "magic_stamp_box_cfg", &MagicStampBoxCfg::TaskID> {
 public:
  // Lasting: returns true if the quest unlocks places.
  bool isCompleteTask(int task) const { return bool(GetConfig(task)); }
};

// Properties of runes that are derived from another property. Lists leave them out.
struct SecondConvertPropCfg {
  FIELD(int, ID);
  FIELD(std::string, SrcPropName);
  FIELD(std::string, DesPropName);
  FIELD(std::string, BaseDesPropName);
  FIELD(std::string, ContainerName);
  FIELD(std::string, Pos);
};
class SecondConvertPropCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadBinary<SecondConvertPropCfg>("second_convert_prop", {this, &SecondConvertPropCfgLoader::ReadRow});
  }
  bool IsConvertProperty(const Ref<NetObject>& rune, std::string_view property) const;
  static bool HasProp(const Ref<NetObject>& rune, std::string_view property);

 private:
  void ReadRow(SecondConvertPropCfg& row) { rows_.push_back(std::move(row)); }
  std::vector<SecondConvertPropCfg> rows_;
};
