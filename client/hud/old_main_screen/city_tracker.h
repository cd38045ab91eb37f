#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "hud/old_main_screen/city_team.h"
#include "hud/old_main_screen/ring_bar.h"
#include "hud/tracker/cells.h"
#include "records/tasks.h"
#include "services/tasks/task_book.h"

// At the side of the main screen: what the player is at, and his team. A tap on a task runs its present step; some
// steps begin by themselves.
class CityTracker : public Component {
 public:
  struct Manifest {
    WIDGET(LoopVerticalScrollView, m_taskTrackerLVSV, CityPanelTaskCell);
    WIDGET(Rect, m_taskView);
    WIDGET(Rect, m_taskEffect);
    CityTeam::Manifest team;
  };
  static constexpr int m_taskBranchIDCanAccept = -2000;  // one row for all side tasks that could be taken

  void SetUp(const Manifest& widgets, const Ref<Node>& root);  // the node "6" of the panel
  void Begin();   // with the records of the scene
  void OnTaskTraceTalk(const Ref<Node>& button);
  void OnTaskFlyingShoesTraceTalk(const Ref<Node>& button);
  void OnTaskCJGTrace() { ring_->Follow(); }
  const std::vector<int>& Tasks() const { return m_taskIDList_; }

 private:
  void OnTaskChange(const TaskChange& change);
  void InitTaskTrace();
  void ReadSharedPlace();
  void ShowRow(Ref<LoopViewPoolCell> cell, int index);
  int TaskOf(const Ref<Node>& button);  // 0: none; its owner stops what he does by himself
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
  std::vector<int> m_taskIDList_;
  int m_taskBountyID_ = 0;  // a spy's errand takes the place of a bounty, and the other way round
  bool m_isTrackerTaskVisible_ = true;
  Subscriptions changes_;
};
