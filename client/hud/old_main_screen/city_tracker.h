#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "hud/old_main_screen/city_team.h"
#include "hud/old_main_screen/ring_bar.h"
#include "hud/tracker/cells.h"
#include "records/tasks.h"
#include "services/tasks/task_book.h"

// The tracker at the side of the old main screen: the player's quests and team. A tap on a quest starts its current
// step. Some steps start by themselves.
class CityTracker : public Component {
 public:
  struct Manifest {
    WIDGET(LoopVerticalScrollView, m_taskTrackerLVSV, CityPanelTaskCell);
    WIDGET(Rect, m_taskView);
    WIDGET(Rect, m_taskEffect);
    CityTeam::Manifest team;
  };
  static constexpr int m_taskBranchIDCanAccept = -2000;  // a row for all side quests that the player could accept

  void SetUp(const Manifest& widgets, const Ref<Node>& root);  // `root` is the panel's node "6"
  void Begin();   // to be called when the scene's records are there
  void OnTaskTraceTalk(const Ref<Node>& button);
  void OnTaskFlyingShoesTraceTalk(const Ref<Node>& button);
  void OnTaskCJGTrace() { ring_->Follow(); }
  const std::vector<int>& Tasks() const { return taskIDList_; }

 private:
  void OnTaskChange(const TaskChange& change);
  void InitTaskTrace();
  void ReadSharedPlace();
  void ShowRow(Ref<LoopViewPoolCell> cell, int index);
  int TaskOf(const Ref<Node>& button);  // 0: none; also stops auto-fight and auto-walk
  void OnTaskSubmit(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args);

  void DoTaskTrackerHide();
  void DoTaskTrackerShow();
  void DoTaskTrackerTask();
  void DoTaskTrackerTeam();
  void MarkTab(bool tasks);
  void ShowTab(bool tasks);
  Ref<Node> Part(std::string_view path) const { return root_->Find(path); }

  Manifest ui;
  Ref<Node> root_;
  Ref<CityTeam> team_ = New<CityTeam>();
  Ref<RingBar> ring_ = New<RingBar>();
  std::vector<int> taskIDList_;
  int taskBountyID_ = 0;  // a bounty or a spy's errand; they share one place in the list
  bool isTrackerTaskVisible_ = true;
  Subscriptions changes_;
};
