#pragma once
#include "core/config/loader_of.h"

// Where a red point is shown: the dot `RedPoint` in the node `Button` of a panel.
struct RedPointCfg {
  FIELD(int, ID);
  FIELD(std::string, Condition);
  NAMES(std::string, Panel, "screen");
  FIELD(std::string, Button);
  FIELD(std::string, RedPoint);
  FIELD(int, Status);
  FIELD(int, IsSingle);   // 1: the dot is the same for all entries of a list
  FIELD(int, ClickEnd);   // 1: a click hides it until the next login
  FIELD(int, CustomArg);  // above 0: the kind, for panels that show several kinds of items
};

class RedPointCfgLoader : public LoaderOf<RedPointCfg, "red_point_cfg"> {
 public:
  Row<RedPointCfg> GetValue(int id) const { return GetConfig(id); }
  // the IDs of the panel's red points, in the order of the table
  std::vector<int> GetRedPointPanelDic(std::string_view panel) const;

 private:
  void ReadRow(RedPointCfg& row) override;
  TableOf<std::string, std::vector<int>> byPanel_;
};

// A way to become stronger. The player can use it as long as its red point is lit.
struct ChangeStrong {
  FIELD(int, ID);
  NAMES(std::string, Title, "text");                         // a key
  NAMES(int, RedPointID, "red_point_cfg");
  FIELD(int, panelsLength);
  FIELD(std::vector<std::vector<std::string>>, panelArgss);  // the panels that it opens, each with its arguments
  SOURCE_NAMES(std::string, Panel, "screen_any,");           // "ForgePanel_2,BagPanel"

  void Init();
};
class ChangeStrongLoader : public LoaderOf<ChangeStrong, "change_strong_cfg"> {
 public:
  const auto& GetChangeStrongCfgs() const { return GetData(); }
};
