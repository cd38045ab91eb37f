#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/object.h"

// What is known of another player who is being looked at, all of it as text. It is filled from the
// server's description of that player and read by the screens that show them.
struct object_info : Object {
  std::map<std::string, std::string> propDic;                            // by the property's name
  std::map<std::string, std::vector<std::vector<std::string>>> recDic;  // rows by the record's name
};
