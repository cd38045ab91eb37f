#pragma once
#include "net/net_object.h"
#include "platform/scene/manager.h"
#include "tables/red_points.h"

// What the player can do now to become stronger. The fight HUD has a button for it, the tracker a hint.
//
//   for (int way : ChangeStrongManager::CheckChangeStrong()) ...
class ChangeStrongManager : public ManagerTemplate<ChangeStrongManager> {
 public:
  static std::vector<int> CheckChangeStrong();  // the ids of "change_strong_cfg", in the order of the table
  static void ClickChangeStrong(int id);        // opens its panels, one a frame
  static Ref<NetObject> GetCurBeauty();         // the companion that their panels are about; none without one

 private:
  OPERATION(CheckChangeStrong);  // adds the ids to the list
  void CheckChangeStrong(QuickVarList& ways) {
    for (int way : CheckChangeStrong()) ways.AddInt(way);
  }
  Routine Open(Row<ChangeStrong> way);
};
