#include "entity/movement/action_move.h"

#include "effects/sounds/audio_manager.h"
#include "entity/base/base_entity.h"
#include "scenes/air_wall_manager.h"

REGISTER(MoveFootStep);

void MoveFootStep::OnCreate() {
  entity_ = node->GetAbove<BaseEntity>();
  if (Ref<Animator> animator = entity_ ? entity_->GetAnimator() : nullptr)
    animator->onTravel = {this, &MoveFootStep::Travel};
}

void MoveFootStep::Footstep(int sound) {
  if (sound == 0) LogWarning("audioid == 0");
  else AudioManager::PlayAudio(sound, Ref<Node>(node));
}

void MoveFootStep::Travel(Vec3 step) {
  if (!entity_ || !entity_->actionMove_.hasActionMove) return;
  ActionMoveArgs& move = entity_->actionMove_;
  if (AirWallManager::CheckAirWallHit(entity_->node, entity_->netObject->Get(prop::Camp))) return;

  const Vec3 flat(step.x, 0, step.z);
  const float travelled = glm::length(flat), distance = travelled * move.Stretch();
  move.disDelta += travelled;
  const Vec3 position = entity_->Position(), direction = travelled > 0 ? flat / travelled : Vec3(0);
  // Off the navigation mesh it sinks.
  Vec3 target = position + direction * distance - Vec3(0, 2 * FrameClock::FrameTime(), 0);
  if (auto ahead = EntityMovementController::Ahead(position, direction); ahead) {
    if (!CheckStepDistance(*ahead)) return;
    target = EntityMovementController::OnGround(position + glm::normalize(*ahead - position) * distance);
  }
  if (move.hasHeight) target.y = move.height;
  entity_->SetPosition(target);
}

// Returns false if the way is blocked. Then the nearest ground ahead is where the entity already is. After six such
// steps in a row, the move ends.
bool MoveFootStep::CheckStepDistance(Vec3 ahead) {
  if (glm::distance(entity_->Position(), ahead) >= 0.5f) {
    blockedSteps_ = 0;
    return true;
  }
  if (++blockedSteps_ > 5) {
    blockedSteps_ = 0;
    entity_->StopActionMove();
  }
  return false;
}
