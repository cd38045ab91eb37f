#pragma once
#include <vector>

#include "platform/scene/manager.h"

// Keys for developers, where the setting "gm_console" is on: Escape and Return open the console "ChatPanel",
// which remembers the last twenty commands; F3 shows what skills reach; F4 counts what is there; the table
// "gm_short_cut" has more.
class Console : public ManagerTemplate<Console> {
 public:
  void Remember(const std::string& line);
  // The command before the last one recalled, or after it; without any, what is typed stays.
  std::string Recall(const std::string& typed, int step);

 private:
  void OnUpdate() override;
  void LogCounts();
  std::vector<std::string> history_;
  int place_ = 0;
  bool showsChat_ = false, writes_ = false, hasBegun_ = false;  // hasBegun_: the tables are there
};
