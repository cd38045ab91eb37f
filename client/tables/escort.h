#pragma once
#include "core/config/loader_of.h"

constexpr int EscortScene = 513;  // where carts set out

// The escort of carts; the game has one row, 1.
struct EscortMainCfg {
  FIELD(int, ID);
  NAMES(int, TaskID, "task");
  FIELD(int, VIPRefreshCost);
  NAMES(int, PlayerSmartID, "behaviour");  // the behaviour tree that escorts by itself
  FIELD(float, MasterDistance);            // how near the owner has to stay, in metres
  FIELD(int, RobCount);
  FIELD(int, MaxLevel);
  FIELD(std::string, TargetPosition);
  FIELD(int, DataTime);
  FIELD(int, ShowDistance);
  FIELD(float, FailedReturn);
  FIELD(std::string, PrizeRatio);
  NAMES(int, TargetScene, "scene");
};
class EscortMainCfgLoader : public LoaderOf<EscortMainCfg, "escort_main"> {
 public:
  Row<EscortMainCfg> GetValue(int id) const { return GetConfig(id); }
  int GetVIPRefreshCost() const { return GetData().empty() ? 0 : GetData().front().row.VIPRefreshCost; }
};

// Carts by their level: the better, the more they pay.
struct EscortLevelCfg {
  FIELD(int, Level);
  FIELD(int, Deposit);
  NAMES(int, CompletePrize, "common_eventdrop_cfg");
  NAMES(int, NPC, "npc");
  NAMES(std::string, Picture, "picture");
  NAMES(int, GuildPrize, "common_eventdrop_cfg");
  FIELD(float, HPMulti);
  FIELD(std::string, ArenaRankingRange);
  FIELD(int, DepositType);
  NAMES(int, CompleteMail, "letter");
  NAMES(int, FailedPrize, "common_eventdrop_cfg");
  NAMES(int, FailedMail, "letter");
  NAMES(int, KillerPrize, "common_eventdrop_cfg");
  NAMES(int, KillerMail, "letter");
  FIELD(int, HitTime);
  FIELD(std::string, AcceptNotice);
  FIELD(std::string, FightNotice);
  FIELD(std::string, FailedNotice);
  NAMES(int, GuildMail, "letter");
  NAMES(int, KillerGuildPrize, "common_eventdrop_cfg");
  FIELD(std::string, KillerGuildMail);
};
using EscortLevelCfgLoader = LoaderOf<EscortLevelCfg, "escort_level", &EscortLevelCfg::Level>;

// What it takes to look for a better cart, by how often one has looked already.
struct EscortRefreshCfg {
  FIELD(int, Index);              // for all before this one
  FIELD(int, CostNum);
  NAMES(int, ItemCost, "thing");  // the thing; that of the first row counts
};
class EscortRefreshCfgLoader : public LoaderOf<EscortRefreshCfg, "escort_refresh", &EscortRefreshCfg::Index> {
 public:
  int ItemCost() const { return GetData().empty() ? -1 : GetData().front().row.ItemCost; }
  int GetNeedCost(int count) const;  // 0: nothing any more
};
