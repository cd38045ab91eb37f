/*
 * Computes where a flight is at a given time and moves its node there. The constructor fixes the
 * flight time; each Update adds the frame's time, gets a point on the path from PointAt, bends it
 * towards a moving target and turns the node along its last step. On arrival the callback runs
 * once, and the node stays at the end until the flight is stopped.
 */
#include "effects/flights/trajectory_object.h"


namespace TrajectoryUtil {
// Solves rise = start * duration + acceleration * duration² / 2 for the start speed, so the curve
// ends exactly at `rise`. With rise 0, acceleration -10 and duration 2, the start speed is 10 and
// the height after 1 s is 5. The duration must not be 0.
static float HeightAt(float rise, float acceleration, float time, float duration) {
  // The vertical speed at the start, in metres per second.
  const float start = (rise - acceleration * duration * duration / 2) / duration;
  return start * time + acceleration * time * time / 2;
}

Vec3 GetParabolaPoint(Vec3 from, Vec3 to, float acceleration, float time, float duration) {
  Vec3 point = glm::mix(from, to, glm::clamp(time / duration, 0.0f, 1.0f));
  point.y = from.y + HeightAt(to.y - from.y, acceleration, time, duration);
  return point;
}

Vec3 GetMixPoint(Vec3 from, Vec3 to, float acceleration, float levelTime, float time, float duration) {
  const float rise = to.y - from.y, top = (2 * rise / std::abs(acceleration) + duration * duration) / (2 * duration);
  Vec3 point = GetParabolaPoint(from, to, acceleration, time, duration);
  // If the curve has its top within the flight, the height stays level between the two times. With
  // rise 0, acceleration -10, duration 2 and levelTime 0.5, it stays at 3.75 from 0.5 s to 1.5 s.
  if (top > 0 && top < duration && time > levelTime && time <= duration - levelTime)
    point.y = from.y + HeightAt(rise, acceleration, levelTime, duration);
  return point;
}

Vec3 GetBezierPoint(const Vec3 (&points)[4], float share) {
  const float left = 1 - share;
  return left * left * left * points[0] + 3 * left * left * share * points[1] + 3 * left * share * share * points[2] +
      share * share * share * points[3];
}

// Returns the axes of a path: right, up and ahead. The steeper the path, the shorter the first two, so the curve is
// flatter.
static glm::mat3 Frame(Vec3 way) {
  const Vec3 ahead = glm::normalize(way), up(0, 1, 0), right = ahead == up ? Vec3(0, 0, -1) : glm::cross(up, ahead);
  return {right, glm::cross(ahead, right), ahead};
}
Vec3 TransformPointFromLocalToWorld(Vec3 point, Vec3 localFrom, Vec3 localTo, Vec3 from, Vec3 to) {
  const float localLength = glm::distance(localFrom, localTo), length = glm::distance(from, to);
  if (localLength == 0 || length == 0) return from;
  // A vector times a matrix gives its coordinates along the columns, here the axes of the local
  // path, in units of that path's length. For a local path of 10 along z, the point (0, 2, 5)
  // becomes (0, 0.2, 0.5); on a world path of 20 along z that is 4 up and 10 ahead.
  const Vec3 beside = (point - localFrom) * Frame(localTo - localFrom) / localLength;
  return from + length * (Frame(to - from) * beside);
}
}  // namespace TrajectoryUtil

TrajectoryObject::TrajectoryObject(
    Row<TrajectoryCfg> config, Ref<Node> node, Vec3 from, Vec3 to, Ref<Node> target, Callback<void()> onReachTarget)
    : config_(config),
      node_(node),
      from_(from),
      to_(to),
      follows_(target),
      target_(target),
      onReachTarget_(std::move(onReachTarget)) {
  // The flight time is fixed here, even if the target moves later. A parabola counts only the
  // horizontal distance: 6 m across and 8 m up at speed 3 take 2 s, but 3.3 s on a line.
  if (config->trajectoryType == TrajectoryTypes::Invalid)
    LogError(Format("Invalid trajectory type {0} of {1}", {int(config->trajectoryType), config->ID}));
  else
    totalTime_ = glm::length(config->trajectoryType == TrajectoryTypes::Parabola ? FromToVecNoY() : to - from) /
        config->params.Speed;
  node_->SetActive(true);
  node_->SetPosition(from);
  if (!follows_) node_->SetRotation(LookRotation(to - from));
}

void TrajectoryObject::Stop() {
  expired_ = true;
  onReachTarget_ = {};
  if (node_) node_->SetActive(false);
}

void TrajectoryObject::Update() {
  if (Finished()) return;
  // A deleted target leaves target_ empty, and only follows_ still tells that there was one. The
  // flight then finishes where it is, without its callback.
  if ((follows_ && !target_) || !node_) {
    updating_ = false;
    return;
  }
  elapsed_ += FrameClock::FrameTime();
  const bool arrives = elapsed_ >= totalTime_;
  if (arrives) {
    elapsed_ = totalTime_;
    updating_ = false;
    // The callback is taken out before the call, so it can't run twice. It still finds the node at
    // its place of the last frame, as the move to the end comes after it.
    if (auto tell = std::exchange(onReachTarget_, {})) tell();
  }
  if (!node_) return;
  const Vec3 end = target_ ? target_->Position() : to_, before = node_->Position();
  if (arrives) return node_->SetPosition(end);
  Vec3 point = PointAt(elapsed_);
  // The path leads to where the target was at the start. The cube of the time share pulls the
  // point over to its present place: 0.125 of the way at half time, 0.73 at 0.9.
  if (target_) point = glm::mix(point, end, std::pow(NormalizedTime(), 3.0f));
  node_->SetPosition(point);
  if (point != before) node_->SetRotation(LookRotation(point - before));
}

// Lines and Bezier curves take their share from elapsed_ and not from `time`, so callers must pass
// elapsed_.
Vec3 TrajectoryObject::PointAt(float time) const {
  const TrajectoryParams& p = config_->params;
  switch (config_->trajectoryType) {
    case TrajectoryTypes::Line: return glm::mix(from_, to_, NormalizedTime());
    case TrajectoryTypes::Parabola:
      return TrajectoryUtil::GetParabolaPoint(from_, to_, p.VAcceleration, time, totalTime_);
    case TrajectoryTypes::Mixed:
      return TrajectoryUtil::GetMixPoint(from_, to_, p.VAcceleration, p.Time, time, totalTime_);
    case TrajectoryTypes::Bezier:
      return TrajectoryUtil::TransformPointFromLocalToWorld(
          TrajectoryUtil::GetBezierPoint(p.points, NormalizedTime()), p.points[0], p.points[3], from_, to_);
    default: return Vec3(0);
  }
}
