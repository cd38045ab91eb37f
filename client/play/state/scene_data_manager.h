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

// State of the current scene and of the next one: where the player will walk, which event runs, and when bosses
// appear. Opens the panels that belong to a scene, and those for messages that only open a panel.
//
// Only waiting results are dropped when the scene ends. Everything else is used or replaced in the next scene.
class SceneDataManager : public ManagerTemplate<SceneDataManager> {
 public:
  // ---- kinds of scenes, besides IsFBScene; without an argument: the current scene

  static bool IsCreateRole();
  static bool IsBossScene();
  static bool IsBossHomeScene();
  static bool IsXuwu();
  static bool IsFBOrBoss();
  static bool IsPrepareScene(const Ref<NetObject>& scene);  // where players wait for an event
  static bool ForArea(int scene);  // the forbidden area, where players pay to come back
  static bool ForArea() { return AreaDeal("ForbiddenArea"); }
  static bool LostArea() { return AreaDeal("LostTower"); }
  static bool FrozenArea() { return AreaDeal("FrozenSnow"); }
  static bool AreaDeal(std::string_view domain);
  static bool XuWuDeal() { return ForArea() || LostArea() || FrozenArea(); }

  // ---- automatic walks to a point, or to the object with a config ID
  // At the end, the player turns to the target and fights automatically. If `immediate` is false, the walk starts in
  // the next scene, or only in `scene`.

  static constexpr int AutoBattle = 100001;  // the ID of a behaviour tree
  static void SetNextStageAutoMoveTarget(Vec3 position, int configID, bool immediate, int scene = 0);
  static void SetNextStageAutoMoveTarget(Vec3 position, bool immediate);  // keeps the target's config ID
  static void SetNextStageAutoMoveTargetFB(Vec3 position);  // only in instances, and at once
  static void InitAutoMove();
  static void StartAutoMove();
  static void BreakAutoMove();
  static void RecoverAutoMove() { InitAutoMove(); }  // lasting
  static void UpdateAutoMove();  // called by the main screen in each frame; ends the walk when the player is there
  static void Reset();           // ends the walk and starts automatic fighting
  static bool CanAutoBattle();
  static void CloneAutoBattle();             // for the button in instances
  static void CloneFourCityWarAutoBattle();  // the same, to the nearest tower
  static Vec3 GetNearestTower(const RuleCfg& rule, int& npc_id);

  // ---- the event of the current instance

  static const Ref<RuleCfg>& CloneRule() { return Instance()->cloneRuleCfg_; }  // none outside of instances
  static bool EnterCloneScene(const Ref<NetObject>& scene);
  static bool EnterPrepareScene(const Ref<NetObject>& scene);
  static void StartCloneEvent();     // opens the event's panels
  static bool CheckNeedCloneInfo();  // true once for each event that the server has announced
  // A skill won in a challenge that is still to be shown; 0: none.
  static int GetAddSkillID() { return Instance()->addSkillID_; }
  static void OnAddSkillEvent(int event);
  static void OnAddSkillAnim(Ref<Object> info);

  // ---- times of bosses

  struct BossInfoData {
    int rule;
    Ref<BossInfo> bossInfo;
    int64_t nextTime;
  };
  static BossInfoData* m_nextTime(int rule);         // when the boss of this rule appears; none if unknown
  static std::string GetBossNextTime(int configID);  // the time until the boss appears, as text; "" if unknown

  // ---- quizzes

  static constexpr int QUESTION_TYPE_NORMAL = 1, QUESTION_TYPE_GUILD = 2;
  static bool IsQuestionScene(const Ref<NetObject>& scene) { return scene->Get(prop::QuesStartTime) > 0; }
  static int GetQuestionType();
  static bool EnterQuesScene(const Ref<NetObject>& scene);

  // ---- weddings

  static Wedding& CurrentWedding() { return Instance()->wedding_; }
  static double LeftWeddingTime();  // in seconds, or -1
  static bool IsNowMyWedding();
  static void MarriageCreate(const Ref<BaseEntity>& entity);  // lasting: plays music for players who marry
  static void MarriageDestroy(const Ref<BaseEntity>& entity);

  // ---- a behaviour tree that starts in another scene, `delayTime` seconds after its panels have opened

  static void SetEnterSceneSmart(int scene_id, int playerSmartID, bool mountState, float delayTime);
  static void ClearSmart() { *Instance()->smart_ = {}; }

  // Keeps suggestions for the next scene, if the role is still the same.
  static void SaveCityPromptUIPanelData(const std::vector<IetmPrompt>& prompts, int64_t role) {
    Instance()->saveIetmPrompt_ = prompts;
    Instance()->promptsOf_ = role;
  }

  // ---- for calls by name, see core/managers.h
  OPERATION(SetNextStageAutoMoveTarget);    // point, config ID, immediate, scene
  OPERATION(SetNextStageAutoMoveTargetFB);  // point
  OPERATION(GetBossNextTime);
  OPERATION(ResetReceiveTip);               // called when the game is at the login
  void SetNextStageAutoMoveTarget(QuickVarList& args);
  void SetNextStageAutoMoveTargetFB(QuickVarList& args);
  void ResetReceiveTip() { wedding_ = {}; }

 private:
  using Args = QuickVarList;
  void InitManager() override;

  // Entering a scene.
  void OnEnterScene(GameEventTypes, Args& args);
  void OnMainUIReady(GameEventTypes, Args& args);
  Routine DoEnterSceneAction();
  void RestoreCityPromptUIPanelData();
  void OnOpenScenePanel();
  void AddContributionPropertChange();
  void OnScenePropChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);

  // Messages that open a panel.
  void OnOpenPanel(const ShowScreen& screen);
  void OnOpenRechargePanel();
  void OnLearnedAway(const LearnedAway& learned);
  void OnLearnedTaken();

  // Automatic walks.
  void OnAutoMove();
  void OnTargetCreated(GameEventTypes, Args& args);
  void OnStartSmart(GameEventTypes, Args& args);
  void OnReached(Ref<BaseEntity>, bool arrived);
  Ref<BaseEntity> OwnerOf(const Ref<BaseEntity>& boss);
  static void WalkTo(Vec3 position, int npc);

  // Instances.
  void OnCloneEnd(const EventOver& end);
  void OnTeamVote(const TeamVote& vote);
  void OnCutscene(const CutsceneBegins& cutscene);
  void OnCutSceneEnd(GameEventTypes, Args& args);
  void OnEventAnnounced(const EventAnnounced& told) { sceneEventID_ = told.event; }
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
  void OnEntityDestroyed(GameEventTypes, Args& args);

  struct EnterSceneSmart {
    int scene = 0, tree = 0;
    bool mount = false;
    float delay = 0;
  };
  ForRole<EnterSceneSmart> smart_;
  std::vector<IetmPrompt> saveIetmPrompt_;  // kept between two scenes
  int64_t promptsOf_ = 0;                     // the "RGuid" of the role that they belong to
  Ref<NetObject> contributionScene_;          // the scene whose progress the bar shows

  struct AutoMoveTarget {
    Vec3 point{0};  // zero: no point
    int id = 0;     // the target's config ID; 0: none
    int scene = 0;  // the target's scene; 0: the next one
    Ref<BaseEntity> entity;  // set when the target has appeared
    // The owner of the boss, as the new target; empty if the boss has none or the owner is already here.
    std::string ownerName;
  };
  ForRole<AutoMoveTarget> autoMove_;

  Ref<RuleCfg> cloneRuleCfg_;
  int preCloneEventID_ = 0;  // the previous stage of the hero challenge
  int sceneEventID_ = 0;
  ForRole<int> addSkillID_;

  std::vector<BossInfoData> bosses_;  // kept for the whole run

  Wedding wedding_;
};
