#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/object.h"

// The details of a player whose profile is open. Every value is kept as text. The server's answer fills it, and the
// profile panels show it.
struct object_info : Object {
  std::map<std::string, std::string> propDic;  // by property name
  std::map<std::string, std::vector<std::vector<std::string>>> recDic;  // rows by record name
};
