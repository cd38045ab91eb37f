#pragma once
#include "platform/scene/scene.h"
#include "tables/flights.h"

// Something in the air: an empty node on its way, started by TrajectoryManager. Its owner hangs an effect on
// the node or takes over its place, and stops it in the end. A stopped one stays so.
class TrajectoryObject : public Object {
 public:
  TrajectoryObject(
      Row<TrajectoryCfg> config, Ref<Node> node, Vec3 from, Vec3 to, Ref<Node> target, Callback<void()> onReachTarget);

  Ref<Node> Transform() const { return node_; }  // none once it has been stopped
  Vec3 Position() const { return node_ ? node_->Position() : to_; }
  Quat Rotation() const { return node_ ? node_->Rotation() : Quat(1, 0, 0, 0); }
  float TimeRemain() const { return std::max(0.0f, totalTime_ - elapsed_); }
  float NormalizedTime() const { return totalTime_ > 0 ? std::min(1.0f, elapsed_ / totalTime_) : 0; }
  Vec3 FromToVecNoY() const { return {to_.x - from_.x, 0, to_.z - from_.z}; }
  bool Finished() const { return Expired() || !updating_; }
  bool Expired() const { return expired_; }
  void Stop();  // nobody is told

 private:
  friend class TrajectoryManager;
  void Update();
  Ref<Node> TakeNode() { return std::exchange(node_, nullptr); }
  Vec3 PointAt(float time) const;

  const Row<TrajectoryCfg> config_;
  Ref<Node> node_;
  const Vec3 from_, to_;        // as it began
  const bool follows_;          // a node, whose place then counts
  Ref<Node> target_;
  Callback<void()> onReachTarget_;
  float elapsed_ = 0, totalTime_ = 1;
  bool expired_ = false, updating_ = true;
};

// Points on the way from one place to another, `time` seconds after the start.
namespace TrajectoryUtil {
Vec3 GetParabolaPoint(Vec3 from, Vec3 to, float acceleration, float time, float duration);
Vec3 GetMixPoint(Vec3 from, Vec3 to, float acceleration, float levelTime, float time, float duration);
Vec3 GetBezierPoint(const Vec3 (&points)[4], float share);
// As a point lies beside the line of the local places, it lies beside the other line.
Vec3 TransformPointFromLocalToWorld(Vec3 point, Vec3 localFrom, Vec3 localTo, Vec3 from, Vec3 to);
}  // namespace TrajectoryUtil
