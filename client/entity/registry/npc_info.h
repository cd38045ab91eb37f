#pragma once
#include "net/object_info.h"

// Another player as the server has described him in a text: for screens that look at somebody who need not be near.
struct npc_info {
  object_info playerInfo;
  std::map<std::string, object_info> equipInfo;  // what he wears, by its config id
};
