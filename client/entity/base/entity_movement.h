#pragma once
#include "entity/base/entity_animation.h"
#include "entity/movement/action_move.h"
#include "entity/movement/movement_controller.h"
#include "platform/nav/navigation.h"

// How an entity gets from place to place. The movement itself is the business of its controller's
// current mode; here it is asked to move, turned smoothly, and led along paths round obstacles.
class EntityMovement : public EntityAnimation {
 public:
  // ---- modes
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

  // ---- orders
  void MoveTo(Vec3 point);  // straight; ends an automatic walk
  void StopMove();
  bool IsMoving() const { return GetAnimationBool("run"); }
  virtual bool CanInputMove();  // whether it may be told to move now

  // To any place, round whatever stands in the way. Without a complete path nothing starts, and the
  // callback is never called; otherwise it is called once: true on arrival, false when it is stopped.
  using WalkCallback = Callback<void(Ref<BaseEntity> entity, bool arrived)>;
  void StartAutoMove(Vec3 destination, WalkCallback callback = {});
  void StopAutoMove();
  bool IsAutoMoving() const { return isAutoMoving_; }
  std::span<const Vec3> AutoMovePath() const { return path_ ? path_->Corners() : std::span<const Vec3>(); }

  // ---- places and facings, see EntityBody::Orient
  void SetPosition(Vec3 position);
  void SetOrient(Vec3 direction, bool immediate);  // a zero direction changes nothing
  void SetOrient(float radians, bool immediate);
  virtual float MoveSpeed() const { return moveSpeed_; }
  void RefreshMoveSpeed();

  // ---- moves that an action's own motion makes, stretched to end where the server wants it
  const ::ActionMoveArgs& ActionMoveArgs() const { return actionMove_; }
  void StartActionMove(const std::string& action, DISTANCE_TYPE type, float actionDistance, const MivoPoint& point,
      bool hasHeight, bool isHitOut);
  void StopActionMove();
  void SetActionHeight(float height) { actionMove_.height = height; }
  void SetupFootStep();  // what it hears of its own animations

  // ---- messages, see EntityMovementController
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
  }  // an automatic walk goes on
  BaseEntity* Self();

 private:
  friend class MoveFootStep;
  EntityMovementController& Controller();
  void MoveToInternal(Vec3 point);
  bool IsHeld();                    // stunned, or the scene keeps everybody where he is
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
