#pragma once
#include "base/curve.h"
#include "base/point.h"
#include "core/game_event_manager.h"
#include "entity/base/effect_set.h"
#include "entity/surroundings.h"

class BaseEntity;
class EntityMovementBase;

// A long leap through the air: up to the height that the scene allows, forward as far as the action goes, over
// obstacles with a second jump, and down again. At the end it restores everything that it has changed.
class DodgeFlight : public Object {
 public:
  // `point` is where the server wants it to end, `destination` the ground there.
  DodgeFlight(BaseEntity& owner, EntityMovementBase& mode, Vec3 destination, const MivoPoint& point);
  ~DodgeFlight() override { OverDes(); }

  bool Update(float elapsed);  // call it every frame; returns false after landing
  void StopFly();              // lands here if a path leads on from the ground below
  Vec3 Destination() const { return destination_; }
  void OverDes(bool hasArrived = true);  // false if another action replaces it

 private:
  void OnFlyHitEvent(GameEventTypes, QuickVarList& args);
  void Jump(float elapsed);    // the second jump
  void Descend(float elapsed);
  void DownDeal(float elapsed);
  float HeightOfScene() const;

  BaseEntity& owner_;
  EntityMovementBase& mode_;
  const bool isMainPlayer_;
  const Ref<PlayerView> view_ = PlayerView::Get();
  const Vec3 born_, goal_;
  Vec3 destination_;
  const float wholeWay_;       // measured over the ground
  const float takeOffHeight_;
  const float upTime_, downTime_, jumpTime_;  // seconds that its animations take
  const bool isLong_;          // comes down steeply
  bool glidesLater_;           // changes to gliding on the way
  EffectSet effects_;

  float elapsed_ = 0;
  bool isFlying_ = true;       // hasn't begun to land
  float landingBegan_ = 0;
  Vec3 landingFrom_{0};
  struct SecondJump {
    bool over = false;
    float from = 0, began = 0, climbs = 0;
  } jump_;
  bool landsEarly_ = false, isOver_ = false;
};
