#include "hud/fight/auto_fight.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/texts/language.h"
#include "entity/players/own_fight.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "platform/widgets/tap_under_way.h"
#include "play/input/latest_wish.h"
#include "play/state/scene_data_manager.h"
#include "services/wish.h"
#include "tables/escort.h"
#include "tables/event_rules.h"
#include "tables/maps.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"
#include "ui/panels/main_panels.h"

static Ref<PlayerEntity> Player() { return EntityManager::MainPlayer(); }
static bool IsDue(double& time) {
  const bool isDue = time > 0 && FrameClock::Now() >= time;
  if (isDue) time = 0;
  return isDue;
}

void AutoFight::Begin() { if (Player()) Player()->RunningSmart(SceneDataManager::AutoBattle); }

bool AutoFight::MayBeginWithScene() {
  return OwnFight::MayBegin() && SceneDataManager::GetQuestionType() < 1 &&
      !SceneDataManager::IsPrepareScene(NetObjectManager::Scene());
}

static int EscortTree() {
  auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  return escort ? escort->PlayerSmartID : 0;
}

// ---- on and off

// Nobody to hunt lives here, and nobody has come to fight.
static bool IsPeaceful() {
  const Ref<NetObject> scene = NetObjectManager::Scene();
  if (IsFBScene(scene) || ConfigManager::Get<MapUICfgLoader>()->GetConfig(scene->ConfigID()))
    return false;
  const auto lives = GameItemUtil::FindNpcPos(scene->ConfigID());
  if (lives.size() > GameItemUtil::FindNpcPos(scene->ConfigID(), 0, "funcnpc").size()) return false;
  return std::ranges::none_of(EntityManager::Entities(), [self = Ref<BaseEntity>(Player())](auto& entry) {
    const Ref<BaseEntity>& other = entry.second;
    return other && other != self && !other->IsDead() && RuleUtils::IsEnemy(self, other);
  });
}
// He would wait there in vain: whoever is to be hunted lives farther off than he sees.
static bool IsFarFromAll() {
  const Ref<NetObject> scene = NetObjectManager::Scene();
  const Ref<BaseEntity> self = Player();
  if (IsFBScene(scene) || RuleUtils::GetNearestEnemy(self)) return false;
  return std::ranges::none_of(GameItemUtil::FindNpcPos(scene->ConfigID()), [&](auto& home) {
    const Row<NpcCfg> who = FindNpc(home.id);
    return who && who->Script != "funcnpc" &&
        glm::distance(home.position, self->Position()) < self->selectTargetDistance;
  });
}

void AutoFight::Touch() {
  constexpr double surprise = 5;
  Ref<PlayerEntity> player = Player();
  if (!player->HasSmart() && IsPeaceful()) return GameItemUtil::ShowSystemMessageByLanguage("fight_auto_peace");
  const bool isOn = player->HasSmart(), isMeant = FrameClock::Now() - std::exchange(ownBegin_, -surprise) >= surprise;
  isHisWish_ = !isOn || !isMeant;
  if (!isOn) {
    player->StopAutoMove();
    if (IsFarFromAll()) GameItemUtil::ShowSystemMessageByLanguage("fight_auto_far");
    Wish::Begin();
    return Begin();
  }
  if (isMeant) {  // and whatever he was about to do
    const int hunted = player->hunted;
    LatestWish::Begin(LatestWish::Alone::Ends);
    OwnFight::SwitchOff(hunted);
  }
  GameItemUtil::ShowSystemMessageByLanguage(isMeant ? "fight_auto_ended" : "fight_auto_runs");
}
void AutoFight::End() {
  beginTime_ = resumeTime_ = 0;
  isHisWish_ = false;
  if (!Player()) return;
  if (Player()->HasSmart() && !LatestWish::KeepsHimBusy()) LatestWish::Begin(LatestWish::Alone::Ends);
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
  Player()->PauseSmart();
  Show(true, true);
  resumeTime_ = FrameClock::Now() + rest;
}
void AutoFight::Watch() {
  if (!Player() || !Player()->DoesAlone().tree) return;
  Player()->PauseSmart();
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
  if (const bool has = LatestWish::KeepsHimBusy(); std::exchange(hasHand_, has) != has) ShowHand(has);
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

void AutoFight::OnStart(QuickVarList& args) {
  resumeTime_ = 0;
  if (const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args); who != Player()) return;
  if (TapUnderWay() == 0 && NetObjectManager::Scene()->GetPropInt("EventID") > 0) ownBegin_ = FrameClock::Now();
  const bool isEscorting = EscortTree() > 0 && Player()->SameSmart(EscortTree());
  Show(true, false);
  SetActive(escorts, isEscorting);
  SetActive(fights, !isEscorting);
}
void AutoFight::OnStop(QuickVarList& args) {
  const auto [who, goesOn] = ArgumentsAs<Ref<BaseEntity>, bool>(args);
  if (who != Player()) return;
  Show(false, false);
  SetActive(escorts, false);
  SetActive(fights, false);
  if (!goesOn && std::exchange(isHisWish_, false)) GameItemUtil::ShowSystemMessageByLanguage("fight_auto_ended");
}
