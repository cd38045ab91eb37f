#pragma once  // To follow a link of the tables: HyperlinkManager::BeginHyperlink
// To send the player to a person or place: HyperlinkManager::AutoHrefevent
#include "behaviour/links/link_action.h"
#include "entity/base/base_entity.h"
#include "net/for_role.h"
#include "platform/scene/manager.h"
#include "records/moving.h"
#include "tables/task_steps.h"

// Leads the player when a link, a quest or a source of an item is tapped.
//
//   HyperlinkManager::BeginHyperlink(row->ClickHrefevent);              // a row of "hyperlinkevent_cfg"
//   HyperlinkManager::AutoHrefevent(scene, npc, HEventEnum::OPEN_PANEL);  // walks up to a person and talks
//   CallManager("HyperlinkManager", "BeginHyperlink", {link});          // for rooms below this one
//
// Links form chains. One link runs at a time, and a new one ends it. Links that can't run in an instance wait until the
// player leaves it. After an interruption, the same link can start again from the player's current position.
class HyperlinkManager : public ManagerTemplate<HyperlinkManager> {
 public:
  // ---- links
  static void BeginHyperlink(int id);  // tells the player if the link isn't available yet
  static void ChangeHyperlink(int id);  // continues a chain; called by the actions; 0 ends it
  static void EndHyperlink();
  static bool CheckHyperlink(int id);  // returns true if there is nothing left to do
  static void OnClickHref(const std::string& hrefName);  // called when the player taps a text link: "kind,argument"
  static void RequestTeam(int teamId);
  static bool IsBossOpen();  // true if the player can fight bosses; otherwise tells the player why not

  // ---- automatic paths to a person or place, also through other scenes, on foot or by air
  // `type` is what the player does there. OPEN_PANEL talks, RULE_EVENT gathers, RUN_SMART fights, AUTO_OPEN_PANEL opens
  // the panel of the quest's step, OPEN_DIA shows a speech bubble. Other types do nothing there. `fly` asks the server
  // for a transport.
  using AutoHrefPathCallBack = Callback<void()>;
  static void AutoHrefevent(
      int SubmitScene, int SubmitNPC, HEventEnum type, bool fly = false, AutoHrefPathCallBack callback = {});
  static void AutoHrefevent(
      int taskID, int SubmitScene, int SubmitNPC, HEventEnum type, bool fly, AutoHrefPathCallBack callback);
  static void AutoHrefevent(
      int taskID, Row<TaskTalkCfg> talkCfg, HEventEnum type, bool fly, AutoHrefPathCallBack callback);
  static void ClearData();  // forgets the target
  // Returns false without a name, and for the cut-scene that was played last.
  static bool PlayMovie(const std::string& playMovie);
  // True: a quest continues after the current cut-scene.
  static bool IsTaskTalkMovie() { return Instance()->isTaskTalkMovie_; }
  static void IsTaskTalkMovie(bool plays) { Instance()->isTaskTalkMovie_ = plays; }

  // ---- ignores taps on the world for a while
  static void NoClickState(bool state);

  // True: the offer for the first recharge is open again; the screen that shows it sets this to false.
  ForRole<bool> fisrtRecharge;

 private:
  // ---- functions for code that knows this manager by name
  OPERATION(BeginHyperlink);
  OPERATION(CheckHyperlink);
  OPERATION(RequestTeam);
  OPERATION(IsBossOpen);
  OPERATION(SendFlyInfo);
  OPERATION(OnClickHref);
  OPERATION(AutoHrefevent);  // scene, person, what to do there, and whether to be transported
  OPERATION(NoClickState);
  OPERATION(GetNoClickState);  // returns a value
  OPERATION(OnPathBack);  // a flight has ended
  OPERATION(CloseSlider);  // the player has moved while gathering
  OPERATION(CancelDiaOverNoSend);  // the player has mounted while speaking
  OPERATION(resetPos);  // moves the joystick to its middle
  void AutoHrefevent(QuickVarList& args);
  bool GetNoClickState() const { return noSelct_; }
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

  // ---- actions at the target
  void Arrive();
  bool Act();  // returns false if the action can't start yet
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

  std::map<HEventEnum, Ref<IHEventBase>> eventDict_;
  Ref<IHEventBase> activeEvent_;  // none: no link runs
  int next_ = 0;  // starts as soon as the current link's start returns
  bool isBeginning_ = false;
  ForRole<int> delayID_;  // a link requested in an instance
  ForRole<std::string> delayedPlace_;  // the same for a text link to a place

  int taskID_ = 0, targetNpc_ = 0, sceneID_ = 0;
  int worksFor_ = 0;  // the quest of the latest progress bar
  HEventEnum type_ = HEventEnum::OTHER;
  bool isTransport_ = false;
  ForRole<bool> isSwitchScene_;  // the path continues in another scene
  Row<TaskTalkCfg> talkCfg_;
  Vec3 objPos_{0};  // zero: no target
  AutoHrefPathCallBack autoHrefPathCallBack_;
  std::vector<Vec3> path_;
  double nextFlight_ = 0;  // one flight in three seconds
  int speech_ = 0, speeches_ = 0;  // the speech that is still to be confirmed, or 0; and the number of speeches so far

  bool isTaskTalkMovie_ = false;
  std::string lastMovie_;  // the last one in this scene
  bool noSelct_ = false;
};
