#pragma once  // To know what points of a battle of two camps bring while it goes on
#include "core/config/loader_of.h"

struct XianmoPrizeCfg {
  FIELD(int, Score);                        // with so many points
  FIELD(int, TowerLevel);                   // for who has climbed the rune tower so far
  NAMES(int, CommonDropID, "common_eventdrop_cfg");
  NAMES(int, ExpID, "allocation_exp_cfg");  // a row of "allocation_exp_cfg"; 0: none
};
class XianmoPrizeCfgLoader : public ConfigLoaderBase {
 public:
  using Tier = TableOf<int, XianmoPrizeCfg>;  // by the floor of the tower, the highest first
  void OnLoad() override { ReadBinary<XianmoPrizeCfg>("xianmo_prize_cfg", {this, &XianmoPrizeCfgLoader::ReadRow}); }
  const auto& Data() const { return tiers_.Entries(); }  // by their points

  static Row<XianmoPrizeCfg> For(const Tier& tier, int towerLevel);  // none: he has not climbed that far
  Row<XianmoPrizeCfg> NextAfter(int score, int towerLevel) const;  // the first tier above it that gives him something

 private:
  void ReadRow(XianmoPrizeCfg& row) { tiers_[row.Score].Set(row.TowerLevel, std::move(row)); }
  TableOf<int, Tier> tiers_;
};

int64_t ExperienceOf(const XianmoPrizeCfg& prize, int level);  // for who has that level
