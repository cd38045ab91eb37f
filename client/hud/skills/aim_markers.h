#pragma once
#include "effects/effect_manager.h"

struct SkillMainCfg;
class BaseEntity;

// Marks on the ground that show where an aimed skill will hit: a ring around the player for its reach, and a mark for
// the area that it hits. Both are blue, or red while releasing the button would do nothing.
class AimMarkers {
 public:
  static constexpr int Circle = 3100038, Rectangle = 3100002, Sector = 3100003, Strip = 3100037;
  AimMarkers() = default;
  AimMarkers(const AimMarkers&) = delete;
  ~AimMarkers() { End(); }

  // Makes the nodes for a skill. The ring is `ring` metres wide; `mark` is the mark's scale.
  void Make(int skill, float ring, Vec3 mark);
  void Show(int ring, int mark, Callback<void(const Node& mark)> onMark = {});  // `ring` and `mark` are effect IDs
  void Hide();
  void End();
  void Refuse(bool refuses);

  explicit operator bool() const { return bool(release) && bool(hit); }
  void PlaceRing(Vec3 player);
  Ref<Node> release, hit;

  static Vec3 ScaleOf(const SkillMainCfg& row);  // the mark's scale, from the skill's ChoiceShape
  static int MarkOf(const SkillMainCfg& row);    // the mark's effect ID

 private:
  Ref<EffectObject> releaseEffect_, hitShereEffect_;
  bool refuses_ = false;
};
