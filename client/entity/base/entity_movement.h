#pragma once
#include "entity/base/entity_animation.h"
#include "entity/movement/action_move.h"
#include "entity/movement/movement_controller.h"
#include "platform/nav/navigation.h"

// Moves an entity: straight to a point, or along a path around obstacles. Its controller's current mode does the actual
// movement; this class also turns the entity smoothly.
class EntityMovement : public EntityAnimation {
 public:
  // ---- modes of movement
  void EnableMovementMode(MovementMode mode) { Controller().EnableMode(mode); }
  void DisableMovementMode(MovementMode mode) { Controller().DisableMode(mode); }
  void SetMovementMode(MovementMode mode) {
    if (movementController_) movementController_->SetMode(mode);
  }
  MovementMode CurMovementMode() const {
    return movementController_ ? movementController_->CurrentMode() : MovementMode::Invalid;
  }
  void SetPathMode(Callback<void()> callback) {
    if (movementController_) movementController_->OnPathMode(std::move(callback));
  }
  void EnableNavmeshSnapping() {
    if (movementController_) movementController_->EnableNavmeshAgent();
  }

  // ---- walking
  void MoveTo(Vec3 point);  // in a straight line; ends an automatic walk
  void StopMove();
  bool IsMoving() const { return GetAnimationBool("run"); }
  virtual bool CanInputMove();  // returns true if the entity can be told to move now

  // Walks to any place, around obstacles. Does nothing if no path leads all the way, so `callback` doesn't run either.
  // Otherwise `callback` runs once, with true on arrival or false if the walk is stopped.
  using WalkCallback = Callback<void(Ref<BaseEntity> entity, bool arrived)>;
  void StartAutoMove(Vec3 destination, WalkCallback callback = {});
  void StopAutoMove();
  bool IsAutoMoving() const { return isAutoMoving_; }
  std::span<const Vec3> AutoMovePath() const { return path_ ? path_->Corners() : std::span<const Vec3>(); }

  // ---- position and orientation, see EntityBody::Orient
  void SetPosition(Vec3 position);
  void SetOrient(Vec3 direction, bool immediate);  // ignores a `direction` of length 0
  void SetOrient(float radians, bool immediate);
  virtual float MoveSpeed() const { return moveSpeed_; }
  void RefreshMoveSpeed();

  // ---- moves made by an action's animation, stretched to end where the server wants
  const ::ActionMoveArgs& ActionMoveArgs() const { return actionMove_; }
  void StartActionMove(const std::string& action, DISTANCE_TYPE type, float actionDistance, const MivoPoint& point,
      bool hasHeight, bool isHitOut);
  void StopActionMove();
  void SetActionHeight(float height) { actionMove_.height = height; }
  void SetupFootStep();  // lets its animations play steps and move it

  // ---- network messages, see EntityMovementController
  bool SerializeMovement(QuickVarList& data) { return movementController_ && movementController_->OnSerialize(data); }
  void DeserializeMovement(QuickVarList& data) {
    if (movementController_) movementController_->OnDeserializeMove(data);
  }
  void DeserializeRelocate(const SomebodyIsPut& put) {
    if (movementController_) movementController_->OnDeserializeRelocate(put);
  }
  void DeserializeRotate(const SomebodyTurns& turn) {
    if (movementController_) movementController_->OnDeserializeRotate(turn);
  }

 protected:
  void UpdateMovement();
  void UpdatePathfindingMove();
  void UpdateStride();
  void StopMoveInternal() {
    if (movementController_) movementController_->StopMove();
  }  // an automatic walk continues
  BaseEntity* Self();

 private:
  friend class MoveFootStep;
  EntityMovementController& Controller();
  void MoveToInternal(Vec3 point);
  bool IsHeld();  // true if it is stunned, or the scene forbids movement
  void EndAutoMove(bool arrived);

  Ref<EntityMovementController> movementController_;
  Quat targetRotation_{1, 0, 0, 0};
  float moveSpeed_ = 4;
  ::ActionMoveArgs actionMove_;

  bool isAutoMoving_ = false;
  WalkCallback walkCallback_;
  std::unique_ptr<NavPath> path_;
  Vec3 lastPos_{0};
  int pathIndex_ = 0;
};
