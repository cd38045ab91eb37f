#pragma once  // To know the rewards for points during a battle of two camps: XianmoPrizeCfgLoader
#include "core/config/loader_of.h"

struct XianmoPrizeCfg {
  FIELD(int, Score);                        // the points needed
  FIELD(int, TowerLevel);                   // the floor of the rune tower that the player must have reached
  NAMES(int, CommonDropID, "common_eventdrop_cfg");
  NAMES(int, ExpID, "allocation_exp_cfg");  // a row of "allocation_exp_cfg"; 0: no experience
};
class XianmoPrizeCfgLoader : public ConfigLoaderBase {
 public:
  using Tier = TableOf<int, XianmoPrizeCfg>;  // rewards by floor of the tower, the highest first
  void OnLoad() override { ReadBinary<XianmoPrizeCfg>("xianmo_prize_cfg", {this, &XianmoPrizeCfgLoader::ReadRow}); }
  const auto& Data() const { return tiers_.Entries(); }  // tiers by points

  static Row<XianmoPrizeCfg> For(const Tier& tier, int towerLevel);  // none if `towerLevel` is too low
  // The first tier above `score` that has a reward for the player.
  Row<XianmoPrizeCfg> NextAfter(int score, int towerLevel) const;

 private:
  void ReadRow(XianmoPrizeCfg& row) { tiers_[row.Score].Set(row.TowerLevel, std::move(row)); }
  TableOf<int, Tier> tiers_;
};

int64_t ExperienceOf(const XianmoPrizeCfg& prize, int level);  // the experience for a player of that level
