/*
 * Two planned times, beginTime_ and resumeTime_, drive auto-fight from Update, while taps and
 * interruptions come in through Touch and TakeHand. The button's look follows the start and stop
 * events of the main player, not the taps themselves.
 */
#include "hud/fight/auto_fight.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/state/scene_data_manager.h"
#include "tables/escort.h"

static Ref<PlayerEntity> Player() { return EntityManager::MainPlayer(); }
static bool IsDue(double& time) {
  // Zero means that nothing is planned. A due time is cleared at once, so each plan fires once.
  const bool isDue = time > 0 && FrameClock::Now() >= time;
  if (isDue) time = 0;
  return isDue;
}

void AutoFight::Begin() {
  if (Player()) Player()->RunningSmart(SceneDataManager::AutoBattle);
}

void AutoFight::Touch() {
  if (!Player()) return;
  if (Player()->HasSmart()) return Player()->StopSmart();
  Player()->StopAutoMove();
  Begin();
}
void AutoFight::TakeHand() {
  constexpr double rest = 3;  // seconds until auto-fight resumes
  if (!Player() || !Player()->HasSmart()) return;
  Player()->StopSmart();
  // Set after StopSmart, because OnStop shows the begin picture and clears the interruption text.
  SetActive(begin, false);
  SetActive(cancel, true);
  ShowHand(true);
  resumeTime_ = FrameClock::Now() + rest;
}
void AutoFight::Update() {
  if (IsDue(beginTime_)) Begin();
  // Touch would stop a running auto-fight, so press is called only while none runs.
  if (IsDue(resumeTime_) && Player() && !Player()->HasSmart()) press();
}

// ---- the button's look

void AutoFight::Show(bool isOn) {
  SetActive(begin, !isOn);
  SetActive(cancel, isOn);
  ShowHand(false);
}
void AutoFight::ShowHand(bool has) {
  SetActive(runs, !has);
  SetActive(interrupted, has);
}

void AutoFight::OnStart(QuickVarList& args) {
  resumeTime_ = 0;
  if (const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args); who != Player()) return;
  auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  const bool isEscorting = escort && escort->PlayerSmartID > 0 && Player()->SameSmart(escort->PlayerSmartID);
  Show(true);
  SetActive(escorts, isEscorting);
  SetActive(fights, !isEscorting);
}
void AutoFight::OnStop(QuickVarList& args) {
  if (const auto [who] = ArgumentsAs<Ref<BaseEntity>>(args); who != Player()) return;
  Show(false);
  SetActive(escorts, false);
  SetActive(fights, false);
}
