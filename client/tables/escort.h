#pragma once
#include "core/config/loader_of.h"

// The escort of carts; the game has one row, 1.
struct EscortMainCfg {
  FIELD(int, ID);
  FIELD(int, TaskID);
  FIELD(int, VIPRefreshCost);
  FIELD(int, PlayerSmartID);    // the behaviour tree that escorts by itself
  FIELD(float, MasterDistance);  // how near the owner has to stay, in metres
  FIELD(int, RobCount);
  FIELD(int, MaxLevel);
  FIELD(std::string, TargetPosition);
  FIELD(int, DataTime);
  FIELD(int, ShowDistance);
  FIELD(float, FailedReturn);
  FIELD(std::string, PrizeRatio);
  FIELD(int, TargetScene);
};
class EscortMainCfgLoader : public LoaderOf<EscortMainCfg, "escort_main"> {
 public:
  Row<EscortMainCfg> GetValue(int id) const { return GetConfig(id); }
};
