#pragma once
#include "core/config/loader_of.h"

// How close two friends are. Each level needs more intimacy.
struct FriendlinessPropertyCfg {
  FIELD(int, Level);
  FIELD(int, NeedFriendliness);          // the intimacy from which the level counts
  FIELD(int, Color);
  NAMES(std::string, Title, "text");
  NAMES(std::string, Property, "text");  // a key: the level's bonus
  NAMES(int, BufferID, "buff");
};
class FriendlinessPropertyCfgLoader
    : public LoaderOf<FriendlinessPropertyCfg, "friendliness_property_cfg", &FriendlinessPropertyCfg::Level> {
 public:
  Row<FriendlinessPropertyCfg> GetCfgByLevel(int level) const { return GetConfig(level); }
  Row<FriendlinessPropertyCfg> GetCfgByFriendliness(int intimacy) const;  // none below the first level
  int GetTotalCount() const { return int(GetData().size()); }  // lasting
};
