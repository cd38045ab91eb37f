#include "hud/fight/auto_fight.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/texts/language.h"
#include "entity/registry/entity_manager.h"
#include "net/way_back.h"
#include "play/input/latest_wish.h"
#include "play/state/scene_data_manager.h"
#include "tables/escort.h"
#include "ui/buttons/kept_choice.h"
#include "ui/panels/main_panels.h"

static Ref<PlayerEntity> Player() { return EntityManager::MainPlayer(); }
static bool IsDue(double& time) {
  const bool isDue = time > 0 && FrameClock::Now() >= time;
  if (isDue) time = 0;
  return isDue;
}

void AutoFight::Begin() { if (Player()) Player()->RunningSmart(SceneDataManager::AutoBattle); }

// ---- after a lost connection

static bool& HasStopped() { return KeptChoice("fights/stopped"); }
bool AutoFight::MayBeginWithScene() {
  if (!WayBack::IsBack()) HasStopped() = false;
  return !HasStopped() && SceneDataManager::GetQuestionType() < 1 &&
      !SceneDataManager::IsPrepareScene(NetObjectManager::Scene());
}

static int EscortTree() {
  auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  return escort ? escort->PlayerSmartID : 0;
}

class LeftFight : public BrokenOff {
  void Keep() override {
    before_ = {};
    if (Player()) before_ = Player()->DoesAlone();
  }
  void GoOn() override {
    if (before_.tree && Player() && !Player()->HasSmart()) Player()->RunningSmart(before_.tree, before_.hunts);
  }
  PlayerEntity::Alone before_;
};
REGISTER(LeftFight);

// ---- on and off

void AutoFight::Turn() {
  Ref<PlayerEntity> player = Player();
  HasStopped() = player->HasSmart();
  if (HasStopped()) {  // and whatever he was about to do
    stopsByHand_ = true;
    LatestWish::Begin(LatestWish::Alone::Ends);
    stopsByHand_ = false;
    return;
  }
  player->StopAutoMove();
  beginsByHand_ = true;
  Begin();
  beginsByHand_ = false;
}
void AutoFight::Touch() {
  constexpr double surprise = 5;
  const bool isOn = Player()->HasSmart(), isMeant = FrameClock::Now() - std::exchange(ownBegin_, -surprise) >= surprise;
  isHisWish_ = !isOn || !isMeant;
  if (!isOn || isMeant) Turn();
  if (isOn) GameItemUtil::ShowSystemMessageByLanguage(isMeant ? "fight_auto_ended" : "fight_auto_runs");
}
void AutoFight::End() {
  beginTime_ = resumeTime_ = 0;
  isHisWish_ = false;
  if (!Player()) return;
  if (Player()->HasSmart()) Turn();
  else Player()->StopSmart();  // nor after an interruption
}
void AutoFight::Rest() {
  if (isHisWish_) return;
  const bool isOn = Player() && Player()->DoesAlone().tree;
  End();
  if (isOn) GameItemUtil::ShowSystemMessageByLanguage("fight_auto_rests");
}
static constexpr double rest = 3;  // seconds
void AutoFight::TakeHand() {
  if (!Player() || !Player()->DoesAlone().tree) return;
  Pause();
  Show(true, true);
  resumeTime_ = FrameClock::Now() + rest;
}
void AutoFight::Watch() {
  if (!Player() || !Player()->DoesAlone().tree) return;
  Pause();
  resumeTime_ = 0;
  BehaviorBufferManager::ClearCurrentBehavior();
}
void AutoFight::GoOn() { if (Player()) Player()->ResumeSmart(); }
static bool IsWithSomebody() {  // whom he has met
  return GameItemUtil::IsAnyWindowOpen() || GameItemUtil::IsChoosingWhatToDo();
}
void AutoFight::Update() {
  if (IsDue(beginTime_)) Begin();
  if (resumeTime_ > 0 && IsWithSomebody()) resumeTime_ = FrameClock::Now() + rest;
  if (IsDue(resumeTime_)) GoOn();
}
void AutoFight::Pause() {
  stopsByHand_ = true;
  Player()->PauseSmart();
  stopsByHand_ = false;
}

// ---- what the button shows

void AutoFight::Show(bool isOn, bool isInterrupted) {
  SetActive(begin, !isOn);
  SetActive(cancel, isOn);
  SetText(runs, GameItemUtil::GetLanguage(isOn ? "fight_auto_on" : "fight_auto"));
  SetActive(runs, !isInterrupted);
  SetActive(interrupted, isInterrupted);
}
void AutoFight::ShowHand(bool has) {
  if (!has) {
    SetActive(runs, true);
    SetActive(interrupted, false);
  } else if (Player() && Player()->HasSmart()) Show(true, true);
}

static bool IsOfPlayer(QuickVarList& args) {
  const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args);
  return who == Player();
}

void AutoFight::OnStart(QuickVarList& args) {
  resumeTime_ = 0;
  if (!IsOfPlayer(args)) return;
  HasStopped() = false;
  if (!beginsByHand_ && NetObjectManager::Scene()->GetPropInt("EventID") > 0) ownBegin_ = FrameClock::Now();
  const bool isEscorting = EscortTree() > 0 && Player()->SameSmart(EscortTree());
  Show(true, false);
  SetActive(escorts, isEscorting);
  SetActive(fights, !isEscorting);
}
void AutoFight::OnStop(QuickVarList& args) {
  if (!IsOfPlayer(args)) return;
  Show(false, false);
  SetActive(escorts, false);
  SetActive(fights, false);
  if (!stopsByHand_ && std::exchange(isHisWish_, false)) GameItemUtil::ShowSystemMessageByLanguage("fight_auto_ended");
}
