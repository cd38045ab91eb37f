#pragma once
#include "platform/scene/scene.h"
#include "tables/flights.h"

// A flight, started by TrajectoryManager: an empty node that moves. Its owner attaches an effect to the node or copies
// its position, and stops the flight at the end. A stopped flight can't continue.
class TrajectoryObject : public Object {
 public:
  TrajectoryObject(
      Row<TrajectoryCfg> config, Ref<Node> node, Vec3 from, Vec3 to, Ref<Node> target, Callback<void()> onReachTarget);

  Ref<Node> Transform() const { return node_; }  // none after Stop
  Vec3 Position() const { return node_ ? node_->Position() : to_; }
  Quat Rotation() const { return node_ ? node_->Rotation() : Quat(1, 0, 0, 0); }
  float TimeRemain() const { return std::max(0.0f, totalTime_ - elapsed_); }
  float NormalizedTime() const { return totalTime_ > 0 ? std::min(1.0f, elapsed_ / totalTime_) : 0; }
  Vec3 FromToVecNoY() const { return {to_.x - from_.x, 0, to_.z - from_.z}; }
  bool Finished() const { return Expired() || !updating_; }
  bool Expired() const { return expired_; }
  void Stop();  // without a callback

 private:
  friend class TrajectoryManager;
  void Update();
  Ref<Node> TakeNode() { return std::exchange(node_, nullptr); }
  Vec3 PointAt(float time) const;

  const Row<TrajectoryCfg> config_;
  Ref<Node> node_;
  const Vec3 from_, to_;        // at the start
  const bool follows_;          // true: follows a node, whose position counts then
  Ref<Node> target_;
  Callback<void()> onReachTarget_;
  float elapsed_ = 0, totalTime_ = 1;
  bool expired_ = false, updating_ = true;
};

// Points on the path between two places, `time` seconds after the start.
namespace TrajectoryUtil {
Vec3 GetParabolaPoint(Vec3 from, Vec3 to, float acceleration, float time, float duration);
Vec3 GetMixPoint(Vec3 from, Vec3 to, float acceleration, float levelTime, float time, float duration);
Vec3 GetBezierPoint(const Vec3 (&points)[4], float share);
// Moves a point from beside the line between the local places to the same position beside the other line.
Vec3 TransformPointFromLocalToWorld(Vec3 point, Vec3 localFrom, Vec3 localTo, Vec3 from, Vec3 to);
}  // namespace TrajectoryUtil
