#pragma once
#include "core/config/loader_of.h"

// Talents form trees, one for each type. The rows of a node are its steps. The player learns them one after the other;
// then the nodes after it open.
struct GeniusTypeCfg {
  FIELD(int, ID);
  FIELD(std::string, name);  // the text itself, not a key
  NAMES(std::string, icon, "picture");
  NAMES(int, FirstGeniusID, "genius_main_cfg");  // the talent at the root
  NAMES(std::string, GeniusTypeIcon, "picture");
  NAMES(std::string, GeniusTypeBg, "picture");
};
class GeniusTypeLoader : public LoaderOf<GeniusTypeCfg, "genius_type_cfg"> {
 public:
  Row<GeniusTypeCfg> GetValue(int type) const { return GetConfig(type); }
  std::vector<Row<GeniusTypeCfg>> GenuisTypeData() const;
};

struct GeniusSkillCfg {
  FIELD(int, ID);
  FIELD(int, CombineType);  // the node
  NAMES(int, GeniusType, "genius_type_cfg");
  NAMES(std::string, GeniusEffect, "bonus");  // a packed property: the bonus of a step
  NAMES(int, GeniusExpend, "genius_expend_cfg");  // the price
  FIELD(std::string, NextCombineType);  // the nodes after it: "2;3"; only rows with this are drawn
  FIELD(std::string, PanelPosition);  // "x;y"
  NAMES(std::string, GeniusIcon, "picture");
  FIELD(int, TotalConsume);  // the number of steps of the node
};
class GeniusSkillLoader : public LoaderOf<GeniusSkillCfg, "genius_main_cfg"> {
 public:
  using Steps = std::vector<GeniusSkillCfg>;
  Row<GeniusSkillCfg> GetValue(int talent) const { return GetConfig(talent); }
  Row<Steps> GetValueByType(int node, int type) const { return nodes_.Find({node, type}); }
  std::vector<Row<GeniusSkillCfg>> GetGenuisData() const;  // lasting
  // The nodes of a type, in the order of the table.
  std::vector<std::pair<int, Row<Steps>>> GetGenuisDataByType(int type) const;

 private:
  void ReadRow(GeniusSkillCfg& row) override {
    nodes_[{row.CombineType, row.GeniusType}].push_back(row);
    LoaderOf::ReadRow(row);
  }
  TableOf<std::pair<int, int>, Steps> nodes_;
};

struct GeniusExpendCfg {
  FIELD(int, ID);
  // a currency, then items: "3,200;20210001,2"
  NAMES(std::string, ExpendCurrency, "currency,count;thing,count");
  std::vector<std::pair<int, int>> Cost() const;  // currencies are below 0
};
class GeniusExpendLoader : public LoaderOf<GeniusExpendCfg, "genius_expend_cfg"> {
 public:
  Row<GeniusExpendCfg> GetValue(int id) const { return GetConfig(id); }
  std::vector<Row<GeniusExpendCfg>> GenuisTypeData() const;  // lasting
};
