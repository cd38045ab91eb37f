#pragma once
#include "core/config/loader_of.h"

// Events that the device can tell the player about while the game is closed.
struct OfflineCfg {
  FIELD(int, ID);  // from 1
  FIELD(std::string, OfflineName);
};
class OfflinePushCfgLoader : public LoaderOf<OfflineCfg, "offline_push_cfg"> {
 public:
  int GetActivityCfgCount() const { return int(GetData().size()); }
  Row<OfflineCfg> GetActivityCfgByKey(int id) const { return GetConfig(id); }
};
