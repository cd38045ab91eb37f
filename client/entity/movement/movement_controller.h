#pragma once
#include <array>
#include <optional>

#include "base/callback.h"
#include "base/enum_names.h"
#include "base/math.h"
#include "base/variant.h"

class BaseEntity;
class EntityMovementController;
class NavAgent;
struct SomebodyIsPut;
struct SomebodyTurns;

// How an entity gets about. The value is also the mode's number on the wire; 1 and 3 have never been used.
ENUM(MovementMode, Invalid = -1, Run = 0, Mount = 2, ServerAction = 4, Rush = 5, Pick = 6, Marriage = 7, Fish = 8,
    Max = 9);

// One way of getting about. An entity makes each mode once, when it first needs it; between OnEnter and
// OnExit it is the current one.
class EntityMovementBase : public Object {
 public:
  using Family = EntityMovementBase;
  virtual void Init() {}  // once, with its owner known
  virtual void OnEnter() {}
  virtual void OnExit() {}
  virtual void Update() {}  // every frame
  virtual void MoveTo(Vec3) {}
  virtual void StopMove() {}
  virtual float GetMoveSpeed() const;  // metres a second

  // What the main player reports of itself; false when there is nothing new. And what the server says
  // of others: a walk, a place at once, a turn.
  virtual bool OnSerialize(QuickVarList&) { return false; }
  virtual void OnDeserialize(QuickVarList&) {}
  virtual void OnDeserializeRelocate(const SomebodyIsPut&) {}
  virtual void OnDeserializeRotate(const SomebodyTurns&) {}

  bool enabled = true;  // ResetToDefaultMode may choose it
  Callback<void()> OnPathBack;  // somebody waits for the end of a flight

 protected:
  friend class EntityMovementController;
  BaseEntity* owner = nullptr;
  EntityMovementController* controller = nullptr;
};

// Holds the modes of an entity and hands everything on to the current one.
class EntityMovementController : public Object {
 public:
  explicit EntityMovementController(BaseEntity* owner) : owner_(owner) {}

  MovementMode CurrentMode() const { return current_; }
  void EnableMode(MovementMode mode);   // makes it; one that was disabled stays so
  void DisableMode(MovementMode mode);  // a current one stays so
  bool SetMode(MovementMode mode);      // false when nothing is entered; Invalid and Max leave the current one
  void ResetToDefaultMode();            // of those that are enabled: Run; without it Mount
  void OnPathMode(Callback<void()> callback);

  void EnableNavmeshAgent();     // from now on it keeps to the navigation mesh
  void Teleport(Vec3 position);  // every change of place goes through here

  void MoveTo(Vec3 destination);
  void StopMove();
  void Update();
  float MoveSpeed() const;
  void Rotate(float from, float to, float speed);  // radians, and radians a second

  bool OnSerialize(QuickVarList& data);
  void OnDeserializeMove(QuickVarList& data);
  void OnDeserializeRelocate(const SomebodyIsPut& put);
  void OnDeserializeRotate(const SomebodyTurns& turn);

  static Vec3 SnapTerrain(Vec3 point, float distance);  // the nearest place to walk on, or the point itself
  // The place to walk on that is nearest to one a metre ahead. The mesh lies a little above the ground.
  static std::optional<Vec3> Ahead(Vec3 position, Vec3 direction);
  static Vec3 OnGround(Vec3 point);  // down or up to the ground itself, if it is within a step

 private:
  static bool HasMode(MovementMode mode);
  EntityMovementBase* Make(MovementMode mode);
  EntityMovementBase* Current() const { return HasMode(current_) ? modes_[size_t(current_)].get() : nullptr; }
  void UpdateRotation();

  BaseEntity* const owner_;
  std::array<Ref<EntityMovementBase>, size_t(MovementMode::Max)> modes_;
  MovementMode current_ = MovementMode::Invalid;
  bool inModeTransition_ = false;
  Ref<NavAgent> navMeshAgent_;

  struct Turn {  // as the server wants it, over some time
    float from = 0, angle = 0;
    double begin = 0, duration = 0;
    bool running = false;
  } turn_;
};
