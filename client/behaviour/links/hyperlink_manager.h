#pragma once  // To send the player somewhere: to a link of the tables, HyperlinkManager::BeginHyperlink; up to somebody, to talk, gather or fight, AutoHrefevent
#include "behaviour/links/link_action.h"
#include "entity/base/base_entity.h"
#include "net/for_role.h"
#include "platform/scene/manager.h"
#include "records/moving.h"
#include "tables/task_steps.h"

// "Go there": what the game does for a player who taps a link, a task or a way to get something.
//
//   HyperlinkManager::BeginHyperlink(row->ClickHrefevent);              // a row of "hyperlinkevent_cfg"
//   HyperlinkManager::AutoHrefevent(scene, npc, HEventEnum::OPEN_PANEL);  // walks up to somebody and talks to him
//   CallManager("HyperlinkManager", "BeginHyperlink", {link});          // for rooms below this one
//
// Links form chains; one runs at a time, and a new one ends it. What cannot be done in an instance waits for the
// way home. Whatever breaks off, the same link begins anew from where the player stands then.
class HyperlinkManager : public ManagerTemplate<HyperlinkManager> {
 public:
  // ---- links
  static void BeginHyperlink(int id);  // tells the player when it is not open to him yet
  static void ChangeHyperlink(int id);  // the next one of a chain, for the actions; 0: it is over
  static void EndHyperlink();
  static bool CheckHyperlink(int id);  // lasting: whether there is nothing left to do
  static void OnClickHref(const std::string& hrefName);  // a text that can be tapped: "kind,argument"
  static void RequestTeam(int teamId);
  static bool IsBossOpen();  // whether he may go to the lairs; tells him when not

  // ---- automatic paths: to a person or a place, through other scenes, on foot or through the air
  // `type` says what the player does there: OPEN_PANEL talks, RULE_EVENT gathers, RUN_SMART fights, AUTO_OPEN_PANEL
  // opens the panel of the step, OPEN_DIA speaks; others only arrive. `fly` asks the server to carry him.
  using AutoHrefPathCallBack = Callback<void()>;
  static void AutoHrefevent(
      int SubmitScene, int SubmitNPC, HEventEnum type, bool fly = false, AutoHrefPathCallBack callback = {});
  static void AutoHrefevent(
      int taskID, int SubmitScene, int SubmitNPC, HEventEnum type, bool fly, AutoHrefPathCallBack callback);
  static void AutoHrefevent(
      int taskID, Row<TaskTalkCfg> talkCfg, HEventEnum type, bool fly, AutoHrefPathCallBack callback);
  static void ClearData();  // forgets where it leads
  static bool PlayMovie(const std::string& playMovie);  // false for none, and for the one that was played last
  static bool IsTaskTalkMovie() { return Instance()->m_isTaskTalkMovie; }  // a task goes on when it is over
  static void IsTaskTalkMovie(bool plays) { Instance()->m_isTaskTalkMovie = plays; }

  // ---- taps on the world that mean nothing for a while
  static void NoClickState(bool state);

  ForRole<bool> fisrtRecharge;  // the offer for the first recharge is open again; whoever shows it clears this

 private:
  // ---- for those who know this manager by its name
  OPERATION(BeginHyperlink);
  OPERATION(CheckHyperlink);
  OPERATION(RequestTeam);
  OPERATION(IsBossOpen);
  OPERATION(SendFlyInfo);
  OPERATION(OnClickHref);
  OPERATION(AutoHrefevent);  // scene, person, what to do there, whether to be carried
  OPERATION(NoClickState);
  OPERATION(GetNoClickState);  // answers
  OPERATION(OnPathBack);  // a flight has landed
  OPERATION(CloseSlider);  // the player moves while he gathers
  OPERATION(CancelDiaOverNoSend);  // he mounts while he speaks
  OPERATION(resetPos);  // the stick, to its middle
  void AutoHrefevent(QuickVarList& args);
  bool GetNoClickState() const { return noSelct; }
  void resetPos();

  void InitManager() override;
  void OnDestroy() override { EndHyperlink(); }
  void Run(int id);
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnTravelEnds(const TravelEnds& travel);
  void ShowFirstRecharge();

  // ---- automatic paths
  void GoTo(int scene, HEventEnum type, bool fly, AutoHrefPathCallBack callback);
  void SearchTarget(int scene);
  void MoveToNpc();
  Vec3 StopPoint();
  bool Flies(float distance) const;
  void SendFlyInfo(float x, float y, float z, float orient);
  Routine StartFly(Vec3 pos);
  Routine StartMoveFly(Vec3 pos);
  void OnPathFindingCallBack(Ref<BaseEntity> selfEntity, bool isComplete);
  void OnPathBack();

  // ---- what the player does there
  void Arrive();
  bool Act();  // false: not yet
  bool TalkToNpc();
  Routine FunEntityClick();
  void Gather();
  void OpenStepPanel(bool isOver);
  bool Speak();
  void OpenSlider(Callback<void(bool)> callback);
  void CloseSlider();
  void PickOverCallBack(bool isOver);
  void DiaOverCallBack(bool isOver);
  void DiaOverClosePanel();
  void CancelDiaOverNoSend();
  void DiaOverNoSend();
  void Send_EndDraw();

  std::map<HEventEnum, Ref<IHEventBase>> m_eventDict;
  Ref<IHEventBase> m_activeEvent;  // none: nothing runs
  int next_ = 0;  // begins as soon as the one before has returned
  bool isBeginning_ = false;
  ForRole<int> delayID;  // was asked for in an instance

  int m_taskID = 0, m_submitNPC = 0, m_sceneID = 0;
  HEventEnum m_type = HEventEnum::OTHER;
  bool m_fly = false;
  bool m_isSwitchScene = false;
  Row<TaskTalkCfg> m_talkCfg;
  Vec3 m_objPos{0};  // zero: none
  AutoHrefPathCallBack m_AutoHrefPathCallBack;
  std::vector<Vec3> m_path;
  double nextFlight_ = 0;  // one in three seconds
  int speech_ = 0, speeches_ = 0;  // that still has to be confirmed; 0: none

  bool m_isTaskTalkMovie = false;
  std::string m_playMovie;  // the last one in this scene
  bool noSelct = false;
};
