#pragma once
#include <vector>

#include "platform/scene/manager.h"

// Opens the console "ChatPanel" with Escape, and closes it again, where the setting "gm_console" is on. It
// remembers the last twenty commands.
class Console : public ManagerTemplate<Console> {
 public:
  void Remember(const std::string& line);
  std::string Earlier();
  std::string Later();

 private:
  void OnUpdate() override;
  std::vector<std::string> history_;
  size_t place_ = 0;
};
