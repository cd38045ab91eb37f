#pragma once
#include <map>
#include <string>
#include <vector>

// Another player as the server has described him in a text: for screens that look at somebody who need not be near.
struct object_info {
  std::map<std::string, std::string> properties;
  std::map<std::string, std::vector<std::vector<std::string>>> records;  // rows by the record's name
};
struct npc_info {
  object_info playerInfo;
  std::map<std::string, object_info> equipInfo;  // what he wears, by its config id
};
