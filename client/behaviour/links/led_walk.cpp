/*
 * Leads the main player to a point and calls back once he is there and it is his turn to talk.
 * Start ends the walk that `present` remembers, the movement reports to OnPathFindingCallBack, and
 * Arrive waits for the turn. A filled arrived_ means that somebody still waits for the result.
 */
#include "behaviour/links/led_walk.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/input_manager.h"
#include "services/tasks/task_flow.h"
#include "ui/panels/turns.h"

static Weak<LedWalk> present;
void LedWalk::StopAny() { if (Ref<LedWalk> walk = present.Get()) walk->Stop(); }

void LedWalk::Start(Vec3 point, Callback<void()> arrived) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  StopAny();
  present = this;
  InputManager::IsMoveByClickScreen = false;
  BehaviorBufferManager::ClearCurrentBehavior();  // a blow that waits until he is near enough would lead him elsewhere
  // arrived_ is still empty during this call, so a report that comes at once is ignored and a way
  // that can't start gives only the message below.
  player->StartAutoMove(point, {this, &LedWalk::OnPathFindingCallBack});
  if (!player->IsAutoMoving()) return GameItemUtil::ShowSystemMessageByLanguage("led_walk_no_way");
  arrived_ = std::move(arrived);
  isThere_ = false;
}

void LedWalk::Stop() {
  // Emptied before StopMove, so that the report of the broken path doesn't tell the player he was
  // held up.
  if (!std::exchange(arrived_, {})) return;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && player->IsAutoMoving()) player->StopMove();
}

static bool HasOtherPlans(PlayerEntity& player) {
  using Input = InputManager;
  return Input::GetAxis(Input::horizontalAxisName) != 0 || Input::GetAxis(Input::verticalAxisName) != 0 ||
      Input::GetButtonDown(Input::clickButtonName) || player.IsUsingSkillAction || player.IsFighting() ||
      player.HasSmart() || player.IsDead() || BehaviorBufferManager::BehaviorBuffer() || GetPanel("TaskChatPanel");
}

void LedWalk::OnPathFindingCallBack(Ref<BaseEntity>, bool isComplete) {
  if (!arrived_) return;
  if (isComplete) {
    isThere_ = true;
    // Remembers the count on arrival. If it is 4 now and 5 when the turn comes, Arrive drops the
    // callback.
    takeovers_ = TaskFlow::State().takeovers;
    return Arrive();
  }
  arrived_ = {};
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && !HasOtherPlans(*player)) GameItemUtil::ShowSystemMessageByLanguage("led_walk_held_up");
}

void LedWalk::Arrive() {
  if (!isThere_) return;  // he is on another way by now
  const bool isStillThere = takeovers_ == TaskFlow::State().takeovers;
  if (isStillThere && !Turns::Has(Turn::Talk)) return Turns::Ask(Turn::Talk, {this, &LedWalk::Arrive});
  isThere_ = false;
  // Taken out before the call, because the callback may start a new walk, which fills arrived_
  // again.
  const Callback<void()> arrived = std::exchange(arrived_, {});
  if (isStillThere) arrived();
}
