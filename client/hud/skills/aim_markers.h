#pragma once
#include "effects/effect_manager.h"

struct SkillMainCfg;
class BaseEntity;

// Where an aimed skill would go, drawn on the ground: a ring around the player as far as it reaches, and a mark of
// what it would hit. Both are blue, or red while letting go would do nothing.
class AimMarkers {
 public:
  static constexpr int Circle = 3100038, Rectangle = 3100002, Sector = 3100003, Strip = 3100037;
  AimMarkers() = default;
  AimMarkers(const AimMarkers&) = delete;
  ~AimMarkers() { End(); }

  // Nodes for a skill: `ring` metres across for the reach, and the mark's own scale.
  void Make(int skill, float ring, Vec3 mark);
  void Show(int ring, int mark, Callback<void(const Node& mark)> onMark = {});  // effects
  void Hide();
  void End();
  void Refuse(bool refuses);

  explicit operator bool() const { return bool(release) && bool(hit); }
  void PlaceRing(Vec3 player);
  Ref<Node> release, hit;

  static Vec3 ScaleOf(const SkillMainCfg& row);  // of a mark, from the skill's ChoiceShape
  static int MarkOf(const SkillMainCfg& row);    // the effect for it

 private:
  Ref<EffectObject> releaseEffect, hitShereEffect;
  bool refuses_ = false;
};
