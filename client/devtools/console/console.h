#pragma once
#include <vector>

#include "platform/scene/manager.h"

// Keys for developers, if the setting "gm_console" is on. Escape and Return open the console "ChatPanel", which
// remembers the last twenty commands. F3 shows the areas of skills, and F4 logs counts of objects. The table
// "gm_short_cut" defines more keys.
class Console : public ManagerTemplate<Console> {
 public:
  void Remember(const std::string& line);
  // Returns the command before or after the last one recalled. Returns `typed` if there is none.
  std::string Recall(const std::string& typed, int step);

 private:
  void OnUpdate() override;
  void LogCounts();
  std::vector<std::string> history_;
  int place_ = 0;
  bool showsChat_ = false, hasBegun_ = false;  // `hasBegun_`: the tables are loaded
};
