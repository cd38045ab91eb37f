#pragma once
#include "net/net_object.h"
#include "platform/scene/manager.h"
#include "tables/red_points.h"

// Suggests ways to become stronger that the player can use now. The combat screen has a button for them, and the quest
// tracker shows a hint.
//
//   for (int way : ChangeStrongManager::CheckChangeStrong()) ...
class ChangeStrongManager : public ManagerTemplate<ChangeStrongManager> {
 public:
  static std::vector<int> CheckChangeStrong();  // the current ways, as IDs of "change_strong_cfg"
  static void ClickChangeStrong(int id);  // opens the panels of this way, one per frame
  static Ref<NetObject> GetCurBeauty();  // the companion that those panels show; none if the player has none

 private:
  OPERATION(CheckChangeStrong);  // adds the IDs to the list
  void CheckChangeStrong(QuickVarList& ways) {
    for (int way : CheckChangeStrong()) ways.AddInt(way);
  }
  Routine Open(Row<ChangeStrong> way);
};
