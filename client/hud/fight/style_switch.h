#pragma once
#include <array>

#include "tables/faction_struct.h"
#include "ui/widgets/shortcuts.h"

// The fighting styles that the player has chosen, three at most: he changes between them, and has to wait a while
// after each change.
class StyleSwitch {
 public:
  Refs<SImage> icons;   // of the slots, each with a text "name" beside it
  Refs<Node> pictures;  // grey while he has to wait
  Refs<Node> signs;     // gone meanwhile
  Refs<Text> times;     // what is left, in seconds

  void ShowSlots();
  bool Choose(int slot);  // false, and a message, when it cannot be now
  void OnStyleChanged(int style);
  void Update();
  bool IsTimer() const { return isShown_; }

 private:
  void ShowWaiting(bool waits);
  std::array<int, 3> styles_{};  // 0: none
  int lastSlot_ = -1;            // asked for last
  const Ref<FactionStruct> left_ = New<FactionStruct>(0, 0);  // the same for each change
  bool isShown_ = false;         // what is left of it
};
