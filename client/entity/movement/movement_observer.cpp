/*
 * Reports an entity's movement to the server at a fixed interval, and in the same frame when its
 * mode changes.
 */
#include "entity/movement/movement_observer.h"

#include "net/network_manager.h"
#include "records/moving.h"

REGISTER(MovementObserver);

void MovementObserver::OnFirstFrame() {
  entity_ = node->Get<BaseEntity>();
  if (!entity_) SetEnabled(false);
}
void MovementObserver::OnUpdate() {
  if (!entity_ || !entity_->Ready()) return;
  const MovementMode mode = entity_->CurMovementMode();
  // From 0, the next subtraction makes the timer negative and so triggers the sending.
  if (std::exchange(lastMode_, mode) != mode) untilSync_ = 0;
  if ((untilSync_ -= FrameClock::FrameTime()) >= 0) return;
  untilSync_ = NetworkManager::SyncInterval();
  SyncNow();
}
void MovementObserver::SyncNow() {
  if (!IsEnabled() || !entity_) return;
  // Clears what an earlier call wrote, even one that sent nothing.
  data_->Clear();
  if (!entity_->SerializeMovement(*data_)) return;
  const std::span<const Variant> movement = data_->Values();
  Send(TellMovement{{movement.begin(), movement.end()}});
}
