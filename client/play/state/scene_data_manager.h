#pragma once
#include "base/enum_names.h"
#include "core/game_event_manager.h"
#include "net/for_role.h"
#include "net/subscriptions.h"
#include "play/state/item_prompt.h"
#include "play/state/wedding.h"
#include "records/bosses.h"
#include "records/events.h"
#include "records/gains.h"
#include "records/payments.h"
#include "records/scenes.h"
#include "records/tasks.h"

class AudioObject;
class BaseEntity;
class BossInfo;
class RuleCfg;
struct ArenaResult;
struct GuestAsks;
struct MatchSearch;
struct QuizBegins;
struct ShowScreen;
struct TeamVote;

// What the game has to remember about the scene that the player is in, and about the one he is on the way
// to: where he shall walk then, which event runs there, when bosses come. It opens the screens that belong
// to a scene, and those of the server's messages that do nothing else.
//
// Only a result that waits ends with its scene: all else is used up, or replaced, when the next one is entered.
class SceneDataManager : public ManagerTemplate<SceneDataManager> {
 public:
  // ---- what kind of scene it is, beside IsFBScene; without an argument, the one the player is in

  static bool IsCreateRole();
  static bool IsBossScene();
  static bool IsBossHomeScene();
  static bool IsXuwu();
  static bool IsFBOrBoss();
  static bool IsPrepareScene(const Ref<NetObject>& scene);  // where one waits for an event
  static bool ForArea(int scene);  // places that one may not simply leave, by the system's settings
  static bool ForArea() { return AreaDeal("ForbiddenArea"); }
  static bool LostArea() { return AreaDeal("LostTower"); }
  static bool FrozenArea() { return AreaDeal("FrozenSnow"); }
  static bool AreaDeal(std::string_view domain);
  static bool XuWuDeal() { return ForArea() || LostArea() || FrozenArea(); }

  // ---- where the player shall walk: to a point, or to whoever has that config id
  // He then turns to him and fights by himself. What is not immediate begins in the next scene, or only in
  // the one that is named.

  static constexpr int AutoBattle = 100001;  // a behaviour tree
  static void SetNextStageAutoMoveTarget(Vec3 position, int configID, bool immediate, int scene = 0);
  static void SetNextStageAutoMoveTarget(Vec3 position, bool immediate);  // who it is stays as it was
  static void SetNextStageAutoMoveTargetFB(Vec3 position);  // in an instance, at once; elsewhere nothing
  static void InitAutoMove();
  static void StartAutoMove();
  static void BreakAutoMove();
  static void RecoverAutoMove() { InitAutoMove(); }  // lasting
  static void UpdateAutoMove();  // every frame, by the main screen: whether he is there
  static void Reset();           // forgets it, and fights
  static bool CanAutoBattle();
  static void CloneAutoBattle();             // for the button of an instance
  static void CloneFourCityWarAutoBattle();  // the same, to the nearest tower
  static Vec3 GetNearestTower(const RuleCfg& rule, int& npc_id);

  // ---- the event of the instance that the player is in

  static const Ref<RuleCfg>& CloneRule() { return Instance()->m_cloneRuleCfg_; }  // none outside one
  static bool EnterCloneScene(const Ref<NetObject>& scene);
  static bool EnterPrepareScene(const Ref<NetObject>& scene);
  static void StartCloneEvent();      // its screens
  static bool CheckNeedCloneInfo();   // once for each event that the server has announced
  static int GetAddSkillID() { return Instance()->m_addSkillID_; }  // won in a challenge, to be shown; 0: none
  static void OnAddSkillEvent(int event);
  static void OnAddSkillAnim(Ref<Object> info);

  // ---- bosses

  struct BossInfoData {
    int rule;
    Ref<BossInfo> bossInfo;
    int64_t nextTime;
  };
  static BossInfoData* m_nextTime(int rule);         // when the boss of that rule comes; none until the server tells
  static std::string GetBossNextTime(int configID);  // until it comes, as a text; "" when that is not known

  // ---- questions of a quiz

  static constexpr int QUESTION_TYPE_NORMAL = 1, QUESTION_TYPE_GUILD = 2;
  static bool IsQuestionScene(const Ref<NetObject>& scene) { return scene->Get(prop::QuesStartTime) > 0; }
  static int GetQuestionType();
  static bool EnterQuesScene(const Ref<NetObject>& scene);

  // ---- weddings

  static Wedding& CurrentWedding() { return Instance()->wedding_; }
  static double LeftWeddingTime();  // seconds, or -1
  static bool IsNowMyWedding();
  static void MarriageCreate(const Ref<BaseEntity>& entity);  // lasting: those who marry have music
  static void MarriageDestroy(const Ref<BaseEntity>& entity);

  // ---- a behaviour tree that begins in another scene, so many seconds after its screens have opened

  static void SetEnterSceneSmart(int scene_id, int playerSmartID, bool mountState, float delayTime);
  static void ClearSmart() { *Instance()->smart_ = {}; }

  // They come back in the next scene, if it is still the same role's.
  static void SaveCityPromptUIPanelData(const std::vector<IetmPrompt>& prompts, int64_t role) {
    Instance()->m_SaveIetmPrompt_ = prompts;
    Instance()->promptsOf_ = role;
  }

  // ---- for those who know this manager by its name
  OPERATION(SetNextStageAutoMoveTarget);    // point, config id, immediate, scene
  OPERATION(SetNextStageAutoMoveTargetFB);  // point
  OPERATION(GetBossNextTime);
  OPERATION(ResetReceiveTip);               // the game is at the login
  void SetNextStageAutoMoveTarget(QuickVarList& args);
  void SetNextStageAutoMoveTargetFB(QuickVarList& args);
  void ResetReceiveTip() { wedding_ = {}; }

 private:
  using Args = QuickVarList;
  void InitManager() override;

  // entering a scene
  void OnEnterScene(GameEventTypes, Args& args);
  void OnMainUIReady(GameEventTypes, Args& args);
  Routine DoEnterSceneAction();
  void RestoreCityPromptUIPanelData();
  void OnOpenScenePanel();
  void AddContributionPropertChange();
  void OnScenePropChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);

  // messages that open a screen
  void OnOpenPanel(const ShowScreen& screen);
  void OnOpenRechargePanel();
  void OnLearnedAway(const LearnedAway& learned);
  void OnLearnedTaken();

  // walking
  void OnAutoMove();
  void OnTargetCreated(GameEventTypes, Args& args);
  void OnStartSmart(GameEventTypes, Args& args);
  void OnReached(Ref<BaseEntity>, bool arrived);
  Ref<BaseEntity> OwnerOf(const Ref<BaseEntity>& boss);
  static void WalkTo(Vec3 position, int npc);

  // instances
  void OnCloneEnd(const EventOver& end);
  void OnTeamVote(const TeamVote& vote);
  void OnCutscene(const CutsceneBegins& cutscene);
  void OnCutSceneEnd(GameEventTypes, Args& args);
  void OnEventAnnounced(const EventAnnounced& told) { m_sceneEventID_ = told.event; }
  void OnTaskCompleted(const TaskDone& done);
  void OnRankArenaEnd(const ArenaResult& result);
  void OnMatchSearch(const MatchSearch& search);
  void EndTeamBattle(int success);
  Routine MoveCamera(int success, Vec3 goal);
  static void PlayCutScene(const std::string& name);

  void OnBossTimes(const BossTimes& times);
  void OnBossComes(const BossComes& boss);
  void OnQuestionStart(const QuizBegins& quiz);
  void ListenToWeddings();
  void OnWeddingGuest(const GuestAsks& news);
  void OnTargetDestory(GameEventTypes, Args& args);

  struct EnterSceneSmart {
    int scene = 0, tree = 0;
    bool mount = false;
    float delay = 0;
  };
  ForRole<EnterSceneSmart> smart_;
  std::vector<IetmPrompt> m_SaveIetmPrompt_;  // between two scenes
  int64_t promptsOf_ = 0;                     // whose they are, by his "RGuid"
  Ref<NetObject> contributionScene_;          // whose progress the bar shows

  struct AutoMoveTarget {
    Vec3 point{0};         // zero: none
    int id = 0;            // whoever has this config id; 0: nobody
    int scene = 0;         // where that is; 0: wherever the player comes
    Ref<BaseEntity> entity;  // once it is there
    std::string ownerName;   // of the boss, whom the player walks to instead; empty: he is there, or there is none
  };
  ForRole<AutoMoveTarget> autoMove_;

  Ref<RuleCfg> m_cloneRuleCfg_;
  int m_preCloneEventID_ = 0;  // the stage of the challenge of heroes before this one
  int m_sceneEventID_ = 0;
  ForRole<int> m_addSkillID_;

  std::vector<BossInfoData> m_nextTime_;  // for the whole run

  Wedding wedding_;
};
