#pragma once
#include "net/net_object.h"
#include "tables/treasures.h"

using RuneMainCfg = TreasureCfg<"rune_attribute_formula_cfg">;
class RuneMainCfgLoader : public LoaderOf<RuneMainCfg, "rune_main_cfg"> {
 public:
  // those that can be stamped, by colour; white ones are left out
  std::map<int, std::vector<Row<RuneMainCfg>>> needInfoDic;
  static std::vector<int64_t> GetPropList(const RuneMainCfg& row);  // the packed properties that it gives

 private:
  void ReadRow(RuneMainCfg& row) override;
};

using RuneAttributeFormulaCfgLoader = TreasureFormulaLoader<"rune_attribute_formula_cfg">;

struct MagicStampBoxCfg {  // how many places for runes there are once a task is done
  FIELD(int, ID);
  NAMES(int, TaskID, "task");
  FIELD(int, MsBoxCap);
};
class MagicStampBoxCfgLoader : public LoaderOf<MagicStampBoxCfg, "magic_stamp_box_cfg", &MagicStampBoxCfg::TaskID> {
 public:
  bool isCompleteTask(int task) const { return bool(GetConfig(task)); }  // lasting: whether that task opens places
};

// Properties of runes that follow from another one: lists leave them out.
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
