#pragma once
#include "core/config/loader_of.h"

inline constexpr int MostShares = 100;  // the limit for a packet that a guild member gives

// The kinds of red packets.
struct RedPocketCfg {
  NAMES(int, TypeID, "any");
  FIELD(int, Money);
  FIELD(int, Count);
  NAMES(std::string, Name, "text");  // a key
  FIELD(int, Need);
};
class RedPocketCfgLoader : public LoaderOf<RedPocketCfg, "redpocket_cfg", &RedPocketCfg::TypeID> {};
