#pragma once
#include "platform/draw/camera.h"

class BaseEntity;
class PlayerEntity;

// Whoever stands between the camera and the player gets thin, the more the better he covers him: but not whom the
// player speaks with, nor whom he fights, unless that one is so great that he hides him. While he speaks with somebody,
// those who come between fade away, and come back later.
class PeopleBeforePlayer {
 public:
  // keeps the way free to whom the player speaks with; none ends it
  void Speak(Ref<BaseEntity> partner, const Box2& free) {
    partner_ = std::move(partner);
    free_ = free;
  }
  const Ref<BaseEntity>& Partner() const { return partner_; }
  void ThinOut(const Camera& camera, PlayerEntity& player);  // every frame
  void End();

 private:
  struct Thin {
    Ref<BaseEntity> who;
    float share = 0;
    bool isGone = false;
    void Show(float share);
  };
  float Wanted(const Camera& camera, const PlayerEntity& player, const BaseEntity& other) const;
  bool DisturbsTalk(const Camera& camera, Vec3 player, Vec3 other) const;
  bool IsSeenWhole(const Camera& camera, const BaseEntity& pet) const;

  Ref<BaseEntity> partner_;  // in a talk
  Box2 free_;  // the part of the picture in which it is seen
  std::vector<Thin> thin_;
};
