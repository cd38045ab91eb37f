#pragma once
#include "core/config/loader_of.h"

constexpr int EscortScene = 513;  // the scene where carts start

// The settings of cart escorts. The table has a single row, 1.
struct EscortMainCfg {
  FIELD(int, ID);
  NAMES(int, TaskID, "task");
  FIELD(int, VIPRefreshCost);
  NAMES(int, PlayerSmartID, "behaviour");  // the behaviour tree that escorts the cart automatically
  FIELD(float, MasterDistance);            // how near the owner must stay, in metres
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

// Carts by level. Better carts pay more.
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

// The price of looking for a better cart, by the number of times the player has looked already.
struct EscortRefreshCfg {
  FIELD(int, Index);              // the row is for counts below this one
  FIELD(int, CostNum);
  NAMES(int, ItemCost, "thing");  // only the item of the first row is used
};
class EscortRefreshCfgLoader : public LoaderOf<EscortRefreshCfg, "escort_refresh", &EscortRefreshCfg::Index> {
 public:
  int ItemCost() const { return GetData().empty() ? -1 : GetData().front().row.ItemCost; }
  int GetNeedCost(int count) const;  // 0 beyond the last row
};
