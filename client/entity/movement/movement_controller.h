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

// The ways in which an entity can move. The values are also used in network messages; 1 and 3 are unused.
ENUM(MovementMode, Invalid = -1, Run = 0, Mount = 2, ServerAction = 4, Rush = 5, Pick = 6, Marriage = 7, Fish = 8,
    Max = 9);

// A way of moving. Each entity creates a mode when it first needs it. The mode is active from OnEnter to OnExit.
class EntityMovementBase : public Object {
 public:
  using Family = EntityMovementBase;
  virtual void Init() {}  // called once, when `owner` is set
  virtual void OnEnter() {}
  virtual void OnExit() {}
  virtual void Update() {}  // called every frame
  virtual void MoveTo(Vec3) {}
  virtual void StopMove() {}
  virtual float GetMoveSpeed() const;  // in metres per second

  // OnSerialize writes the main player's movement for the server, or returns false if nothing has changed.
  // OnDeserialize reads what the server sends for other entities: a walk, a new position or a turn.
  virtual bool OnSerialize(QuickVarList&) { return false; }
  virtual void OnDeserialize(QuickVarList&) {}
  virtual void OnDeserializeRelocate(const SomebodyIsPut&) {}
  virtual void OnDeserializeRotate(const SomebodyTurns&) {}

  bool enabled = true;  // ResetToDefaultMode may choose it
  Callback<void()> OnPathBack;  // called at the end of a flight

 protected:
  friend class EntityMovementController;
  BaseEntity* owner_ = nullptr;
  EntityMovementController* controller_ = nullptr;
};

// Holds the modes of an entity, and passes all calls to the active one.
class EntityMovementController : public Object {
 public:
  explicit EntityMovementController(BaseEntity* owner) : owner_(owner) {}

  MovementMode CurrentMode() const { return current_; }
  void EnableMode(MovementMode mode);   // creates it; a disabled mode stays disabled
  void DisableMode(MovementMode mode);  // doesn't end the mode if it is active
  bool SetMode(MovementMode mode);  // returns false if no mode is entered; Invalid and Max only end the active one
  void ResetToDefaultMode();  // chooses an enabled mode: Run, otherwise Mount
  void OnPathMode(Callback<void()> callback);

  void EnableNavmeshAgent();  // keeps the entity on the navigation mesh from now on
  void Teleport(Vec3 position);  // all changes of position go through here

  void MoveTo(Vec3 destination);
  void StopMove();
  void Update();
  float MoveSpeed() const;
  void Rotate(float from, float to, float speed);  // in radians, and radians per second

  bool OnSerialize(QuickVarList& data);
  void OnDeserializeMove(QuickVarList& data);
  void OnDeserializeRelocate(const SomebodyIsPut& put);
  void OnDeserializeRotate(const SomebodyTurns& turn);

  static Vec3 SnapTerrain(Vec3 point, float distance);  // returns the nearest walkable point, or `point` itself
  // Returns the walkable point nearest to one a metre ahead. The mesh is slightly above the ground.
  static std::optional<Vec3> Ahead(Vec3 position, Vec3 direction);
  static Vec3 OnGround(Vec3 point);  // moves `point` to the ground if that is within a step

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

  struct Turn {  // a turn over time, as the server wants it
    float from = 0, angle = 0;
    double begin = 0, duration = 0;
    bool running = false;
  } turn_;
};
