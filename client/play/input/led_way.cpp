/*
 * Leads the player along a way and takes it up again after blows. Begin sets out; a walk that ends
 * early while he strikes is held up, and OnUpdate starts it anew once the fight rests. Arrival,
 * other plans or a failed restart finish it and tell `ended`.
 */
#include "play/input/led_way.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "records/player_records.h"

REGISTER(LedWay);

static Ref<PlayerEntity> Player() { return EntityManager::MainPlayer(); }
static bool Strikes() { return Player()->SkillVaild() || BehaviorBufferManager::BehaviorBuffer(); }
static bool HasFoe() {
  const Ref<BaseEntity> target = Player()->Target();
  return target && !target->IsDead() && RuleUtils::IsEnemy(Player(), target);
}

void LedWay::Begin(Callback<void(Ended)> setOut, Ended ended) {
  Ref<LedWay> self = Instance();
  self->Finish(false);
  self->way_ = {.setOut = std::move(setOut), .ended = std::move(ended)};
  if (!self->Walk()) self->way_ = {};
}

void LedWay::End() {
  Ref<LedWay> self = Instance();
  if (!self || !self->way_.setOut) return;
  self->Finish(false);
  if (Player() && Player()->IsAutoMoving()) Player()->StopMove();
}

bool LedWay::Walk() {
  if (!Player()) return false;
  way_.isHeldUp = false;
  // The number tells walks apart: a late call from an earlier or finished walk no longer matches
  // and is ignored.
  way_.setOut({this, [this, walk = ++walks_](Ref<BaseEntity>, bool arrived) {
    if (walk == walks_) OnWalked(arrived);
  }});
  // Taken after setting out, since that may begin a wish itself, as LatestWish::WalkTo does.
  way_.wish = Wish::Begin();
  way_.scene = GameItemUtil::GetSceneId();
  return Player()->IsAutoMoving();
}

void LedWay::OnWalked(bool arrived) {
  way_.isHeldUp = !arrived && Player() && Strikes() && !HasOtherPlans();
  way_.struckAt = FrameClock::Now();
  if (!way_.isHeldUp) Finish(arrived);
}

void LedWay::Finish(bool arrived) {
  ++walks_;
  // The way is emptied before `ended` runs, so that may begin a new one.
  std::exchange(way_, {}).ended(Player(), arrived);
}

bool LedWay::HasOtherPlans() const {
  return !Player() || Player()->IsDead() || Player()->HasSmart() || !way_.wish.StillMeant() ||
      way_.scene != GameItemUtil::GetSceneId();
}

void LedWay::OnUpdate() {
  constexpr double rest = 3;  // seconds
  if (!way_.isHeldUp) return;
  if (HasOtherPlans()) return Finish(false);
  // With a foe left, a last blow at second 10 lets him walk on after second 13; without one, at
  // once.
  if (Strikes()) way_.struckAt = FrameClock::Now();
  else if ((!HasFoe() || FrameClock::Now() - way_.struckAt > rest) && !Walk()) Finish(false);
}
