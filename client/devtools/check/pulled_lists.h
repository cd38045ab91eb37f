#pragma once
#include <string>
#include <vector>

#include "ui/lists/loop_scroll_view.h"

class UIBase;

// Pulls the lists of a panel up by half a row. Those that are filled anew as it is opened anew have to begin as before.
class PulledLists {
 public:
  explicit PulledLists(const UIBase& panel);
  std::vector<std::string> NotAtTheirStart() const;  // a line each

 private:
  struct Pulled {
    Ref<LoopScrollView> list;
    int first;  // the row that began in sight
    int filling;
  };
  std::vector<Pulled> all_;
};
