#pragma once
#include "core/config/loader_of.h"

inline constexpr int MostShares = 100;  // of a packet that a member gives

// The kinds of red packets.
struct RedPocketCfg {
  NAMES(int, TypeID, "any");
  FIELD(int, Money);
  FIELD(int, Count);
  NAMES(std::string, Name, "text");  // the key of its text
  FIELD(int, Need);
};
class RedPocketCfgLoader : public LoaderOf<RedPocketCfg, "redpocket_cfg", &RedPocketCfg::TypeID> {};
