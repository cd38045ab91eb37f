#pragma once  // To let the player go on with a quest: CallPanel("CityTaskUIPanel", "ExecuteTaskTraceTalk", {task})
#include "hud/tracker/cells.h"
#include "hud/tracker/tracked_tasks.h"
#include "records/tasks.h"
#include "tables/boss_info.h"
#include "tables/bosses.h"
#include "ui/panel.h"

struct CityTaskUIPanelManifest {
  WIDGET(Rect, m_taskTracker);  // contains "taskView", the list, and "progress", the chain of rings
  WIDGET(LoopVerticalScrollView, m_taskTrackerLVSV, CityPanelTaskCell);
  WIDGET(Rect, m_taskEffect);
  WIDGET(Rect, robEffect);
  WIDGET(Rect, escortEffect);
  WIDGET(Rect, taskCJGFlyingTarget);
  WIDGET(Rect, xuyu);  // never shown here

  WIDGET(TriggerListener, taskTab);
  WIDGET(TriggerListener, teamTab);
  WIDGET(TriggerListener, bossTab);
  WIDGET(TriggerListener, promptTab);
  WIDGET(Rect, taskSelect);
  WIDGET(Rect, teamSelect);
  WIDGET(Rect, bossSelect);
  WIDGET(Rect, promptSelect);
  WIDGET(TriggerListener, m_taskTrackerHide);
  WIDGET(TriggerListener, m_taskTrackerShow);

  WIDGET(Rect, m_teamView);
  WIDGET(LoopVerticalScrollView, m_teamList, CityPanelTeamCell);
  WIDGET(Rect, m_teamMember1);
  WIDGET(Rect, m_teamMember2);
  WIDGET(Rect, m_teamMember3);
  WIDGET(Rect, m_teamMember);
  WIDGET(Text, m_teamExp);
  WIDGET(Rect, m_teamRed);
  WIDGET(TriggerListener, m_createTeamBtn);
  WIDGET(TriggerListener, m_leaveTeamBtn);

  WIDGET(LoopVerticalScrollView, bossView, CityPanelBossCell);
  WIDGET(Rect, bossViewContent);
  WIDGET(TriggerListener, bossExitBtn);
};

// The tracker at the side of the screen: the player's quests. A tap on one starts its current step, and then the next
// quests follow automatically. Other pages show the team members and the bosses of the scene.
//
// Files: city_task_ui_panel.cpp has the list, going_on.cpp continues quests automatically, tabs.cpp has the pages,
// team_page.cpp and boss_page.cpp two of them, ring_block.cpp the chain of rings. The steps themselves start in
// task_runner.h.
class CityTaskUIPanel : public UIBase {
 private:
  HANDLER(OnTaskTraceTalk);             // a tap on a row
  HANDLER(OnTaskFlyingShoesTraceTalk);  // a tap on the flying shoes in a row
  HANDLER(OnTaskCJGTrace);              // a tap on the chain of rings
  HANDLER(OnSelectTaskTab);
  HANDLER(OnSelectTeamTab);
  HANDLER(OnSelectBossTab);
  HANDLER(OnSelectPromptTab);
  HANDLER(DoTaskTrackerHide);
  HANDLER(DoTaskTrackerShow);
  HANDLER(ClickBossCell);
  HANDLER(OnBossExitClick);
  FIELD(Ref<Node>, taskPromit);     // a hint beside one of the quests
  FIELD(Ref<Node>, taskPromitText);
  OPERATION(ExecuteTaskTraceTalk);  // takes the quest's ID
  OPERATION(BeginTask);             // the same, but as if the player had tapped it
  OPERATION(OnMarryPreBtnClick);    // the main quest goes on after a photo
  OPERATION(ShowWaysToPower);       // beside the selected quest

  void Init() override;
  void OnStart() override;
  void Register() override;
  void UnRegister() override;
  void OnLateUpdate() override;

  // ---- the list
  void ShowRow(Ref<LoopViewPoolCell> cell, int index);
  void ShowList() { ui.m_taskTrackerLVSV->Resume(tasks_.Count()); }
  void OnTaskTraceTalk(int, Ref<Node> row);
  void OnTaskFlyingShoesTraceTalk(int, Ref<Node> button);
  void Mark(int task);    // selects the quest that the player is doing
  void Choose(int task);  // hides hints that a tap on `task` has answered
  void OnPower(const std::string& before, const std::string& now);
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);
  void OnActiveInfo(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&);

  // ---- quests that go on automatically
  // Whether bounties and spying may start while the main quest waits for the player's level.
  enum class Loops { Rest, MayBegin };
  void OnTaskChange(const TaskChange& change);
  void OnAccepted(int task);
  void OnReached(int task);
  void OnStepBegun(int task);
  void ListChanged(Loops loops);
  void ShowHints(Loops loops);
  void ShowHint(const std::string& text, int task);
  void HideHint();
  void PlaceHint();
  void BeginLoop();
  void ExecuteTaskTraceTalk(int task);
  void BeginTask(int task);
  void GoOnWithMain();
  void GoOnLater();
  void OnMarryPreBtnClick();
  void ShowWaysToPower();
  void OnClosePanelEvent(GameEventTypes, QuickVarList& args);
  void OnMovieEvent(GameEventTypes, QuickVarList&);
  void OnExecuteMainEvent(GameEventTypes, QuickVarList&);
  void OnUIReady(GameEventTypes, QuickVarList&);
  void OnTaskDone(const TaskDone& done);
  void AskForWay(const StoryWays& ways);

  // ---- the pages
  enum class Page { Task, Team, Boss, Prompt };
  void Show(Page page);
  void OnSelectTaskTab();
  void OnSelectTeamTab();
  void OnSelectBossTab();
  void OnSelectPromptTab();
  void DoTaskTrackerHide();
  void DoTaskTrackerShow();
  Ref<TriggerListener> OwnTab() const;  // the first tab: quests, or what replaces them in this scene

  void ShowMembers();
  void OnTeamRecordCallback(Ref<LoopViewPoolCell> cell, int index, const RecordRow& values);
  void ShowTeamCount();
  void ShowInvitations();
  void OpenTeams();
  void OnCustomClick();

  static constexpr int stars = 5;
  void InitRings();
  void ShowRing();
  void ShowStars(bool on);
  Ref<Node> Star(int index) const;
  void OnRingCtl(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void OnTaskCJGTrace();

  void FindBosses();
  void ShowBoss(Ref<LoopViewPoolCell> cell, int index);
  void ClickBossCell(int, Ref<Node> row);
  void OnBossExitClick();

  CityTaskUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  TrackedTasks tasks_;
  int curSelectTaskID_ = 0;
  bool hasHint_ = false;
  bool isFirstTime_ = true;              // nothing has been shown yet
  int nextTask_ = 0, handledTask_ = 0;  // the quest that goes on at the end of the frame, and the one that already has
  double goesOnAt_ = 0;  // when the main quest goes on; 0: it doesn't
  std::pair<std::string, double> closedPanel_;  // several events may report the same closed panel

  Page page_ = Page::Task;
  bool isFolded_ = false;
  Ref<Node> Marker(int index) const;
  std::vector<Row<BossCloneCfg>> bossInfos_;
  int selectedBoss_ = 0;
  int ring_ = 0;  // the current ring
};
