#pragma once
#include <string>
#include <vector>

#include "ui/lists/loop_scroll_view.h"

class UIBase;

// Scrolls the lists of a panel by half a row. Lists that are filled again when the panel reopens must then start from
// the top.
class PulledLists {
 public:
  explicit PulledLists(const UIBase& panel);
  std::vector<std::string> NotAtTheirStart() const;  // returns one line per list

 private:
  struct Pulled {
    Ref<LoopScrollView> list;
    int first;  // the first visible row at the beginning
    int filling;
  };
  std::vector<Pulled> all_;
};
