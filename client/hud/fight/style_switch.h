#pragma once
#include <array>

#include "tables/faction_struct.h"
#include "ui/widgets/shortcuts.h"

// The player's chosen fighting styles, three at most. After a change the player must wait a while before the next one.
class StyleSwitch {
 public:
  Refs<SImage> icons;   // one for each slot, with a text "name" beside it
  Refs<Node> pictures;  // grey while the player must wait
  Refs<Node> signs;     // hidden while the player must wait
  Refs<Text> times;     // seconds left

  void ShowSlots();
  bool Choose(int slot);  // returns false and shows a message if it isn't possible now
  void OnStyleChanged(int style);
  void Update();
  bool IsTimer() const { return isShown_; }

 private:
  void ShowWaiting(bool waits);
  std::array<int, 3> styles_{};  // 0: an empty slot
  int lastSlot_ = -1;            // the slot asked for last
  const Ref<FactionStruct> left_ = New<FactionStruct>(0, 0);  // the waiting time, shared by all slots
  bool isShown_ = false;         // the waiting time is shown
};
