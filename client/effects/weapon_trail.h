#pragma once
#include <deque>

#include "base/curve.h"
#include "platform/draw/renderer.h"

// The look of a weapon's trail. Times are in seconds.
class TrailLook : public Component {
 public:
  FIELD(bool, emit, true);
  FIELD(float, emitTime, 1.0f);     // how long the trail grows; 0: without end
  FIELD(float, lifeTime, 1.0f);     // how long each part of it is visible
  FIELD(float, destroyTime, 0.2f);  // how long the rest takes to disappear at the end
  FIELD(int, uStep, 4);             // segments between two frames
  FIELD(int, vStep, 4);             // segments from hilt to tip
  FIELD(std::vector<Color>, colors);  // from the newest part to the oldest; empty: white that fades
  FIELD(Ref<Node>, baseTransform);    // at the hilt
  FIELD(Ref<Node>, tipTransform);
  FIELD(bool, autoDestruct, true);
  FIELD(Curve, uvCurve, {{0, 0, 0, 0}, {1, 1, 0, 0}});  // the position in the texture along the trail
  FIELD(Ref<Material>, material);

 protected:
  auto Look() {
    return std::tie(emit, emitTime, lifeTime, destroyTime, uStep, vStep, colors, baseTransform, tipTransform,
        autoDestruct, uvCurve, material);
  }
};

// The trail behind a moving weapon, smoothed between the frames. It has its own node at the top of the scene and ends
// with the weapon.
class WeaponTrail : public TrailLook {
 public:
  FIELD(bool, ignoreTimeScale);
  const Ref<Mesh>& GetMesh() const { return mesh_; }

 private:
  struct Point {
    float timeLeft;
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

  std::deque<Vec3> lastBase_, lastTip_;  // the positions of the weapon in the last frames
  std::vector<Point> points_;            // the oldest first
  Ref<Mesh> mesh_;
  float emitTimer_ = 0, destroyTimer_ = 0;
};

// Add it to a weapon to create a trail each time the weapon is shown.
class WeaponTrailCreator : public TrailLook {
  void OnEnable() override;
};
