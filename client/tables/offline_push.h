#pragma once
#include "core/config/loader_of.h"

// What may happen to a player's role while he is away, and be told to him.
struct OfflineCfg {
  FIELD(int, ID);  // from 1 on
  FIELD(std::string, OfflineName);
};
class OfflinePushCfgLoader : public LoaderOf<OfflineCfg, "offline_push_cfg"> {
 public:
  int GetActivityCfgCount() const { return int(GetData().size()); }
  Row<OfflineCfg> GetActivityCfgByKey(int id) const { return GetConfig(id); }
};
