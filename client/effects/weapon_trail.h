#pragma once
#include <deque>

#include "base/curve.h"
#include "platform/draw/renderer.h"

// How a weapon's trail looks. Times are in seconds.
class TrailLook : public Component {
 public:
  FIELD(bool, emit, true);
  FIELD(float, emitTime, 1.0f);     // so long it grows; 0: for ever
  FIELD(float, lifeTime, 1.0f);     // that a piece of it is seen
  FIELD(float, destroyTime, 0.2f);  // in which the rest goes
  FIELD(int, uStep, 4);             // pieces between two frames,
  FIELD(int, vStep, 4);             // and from hilt to tip
  FIELD(std::vector<Color>, colors);  // from the newest piece to the oldest; none: white that fades
  FIELD(Ref<Node>, baseTransform);    // at the hilt
  FIELD(Ref<Node>, tipTransform);
  FIELD(bool, autoDestruct, true);
  FIELD(Curve, uvCurve, {{0, 0, 0, 0}, {1, 1, 0, 0}});  // place in the texture along the trail
  FIELD(Ref<Material>, material);

 protected:
  auto Look() {
    return std::tie(emit, emitTime, lifeTime, destroyTime, uStep, vStep, colors, baseTransform, tipTransform,
        autoDestruct, uvCurve, material);
  }
};

// The band that a swung weapon leaves behind, smoothed between the frames. It stands on a node of its own at
// the top of the scene and ends with its weapon.
class WeaponTrail : public TrailLook {
 public:
  FIELD(bool, ignoreTimeScale);
  const Ref<Mesh>& GetMesh() const { return mesh_; }

 private:
  struct Point {
    float lifeTime;
    Vec3 base, tip;
  };
  friend class WeaponTrailCreator;
  void OnFirstFrame() override;
  void OnLateUpdate() override;
  float DeltaTime() const { return ignoreTimeScale ? FrameClock::RealFrameTime() : FrameClock::FrameTime(); }
  void Grow();
  void AddPoint();
  void AddNewPoint(Vec3 base, Vec3 tip) { points_.push_back({emit ? lifeTime : destroyTimer_, base, tip}); }
  void RemovePoints();
  void BuildMesh();
  Color ColorOf(const Point& point) const;

  std::deque<Vec3> lastBase_, lastTip_;  // where the weapon was in the last frames
  std::vector<Point> points_;            // the oldest first
  Ref<Mesh> mesh_;
  float emitTimer_ = 0, destroyTimer_ = 0;
};

// On a weapon: leaves such a trail whenever it is shown.
class WeaponTrailCreator : public TrailLook {
  void OnEnable() override;
};
