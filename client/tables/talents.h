#pragma once
#include "core/config/loader_of.h"

// Talents grow on trees, one for each type. The rows of a node are its steps, learned one after the other; a node leads
// to others.
struct GeniusTypeCfg {
  FIELD(int, ID);
  FIELD(std::string, name);  // as it stands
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
  NAMES(std::string, GeniusEffect, "bonus");  // what a step gives: a packed property
  NAMES(int, GeniusExpend, "genius_expend_cfg");  // what it costs
  FIELD(std::string, NextCombineType);  // "2;3": the nodes after it; only such rows are drawn
  FIELD(std::string, PanelPosition);  // "x;y"
  NAMES(std::string, GeniusIcon, "picture");
  FIELD(int, TotalConsume);  // how many steps the node has
};
class GeniusSkillLoader : public LoaderOf<GeniusSkillCfg, "genius_main_cfg"> {
 public:
  using Steps = std::vector<GeniusSkillCfg>;
  Row<GeniusSkillCfg> GetValue(int talent) const { return GetConfig(talent); }
  Row<Steps> GetValueByType(int node, int type) const { return nodes_.Find({node, type}); }
  std::vector<Row<GeniusSkillCfg>> GetGenuisData() const;  // lasting
  std::vector<std::pair<int, Row<Steps>>> GetGenuisDataByType(int type) const;  // its nodes, in the order of the table

 private:
  void ReadRow(GeniusSkillCfg& row) override {
    nodes_[{row.CombineType, row.GeniusType}].push_back(row);
    LoaderOf::ReadRow(row);
  }
  TableOf<std::pair<int, int>, Steps> nodes_;
};

struct GeniusExpendCfg {
  FIELD(int, ID);
  // "3,200;20210001,2": a currency first, then things
  NAMES(std::string, ExpendCurrency, "currency,count;thing,count");
  std::vector<std::pair<int, int>> Cost() const;  // currencies below 0
};
class GeniusExpendLoader : public LoaderOf<GeniusExpendCfg, "genius_expend_cfg"> {
 public:
  Row<GeniusExpendCfg> GetValue(int id) const { return GetConfig(id); }
  std::vector<Row<GeniusExpendCfg>> GenuisTypeData() const;  // lasting
};
