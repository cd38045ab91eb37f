/*
 * Thins out scenery that hides people or fills the picture right before the camera. Each frame,
 * sample points around the people and close to the eye are tested against the repeated meshes;
 * pieces found are kept in a list, where their share of thinness rises or falls with time. At last
 * the shaders get the player's place. The list must live from frame to frame, and End gives back
 * what is still thin.
 */
#include "play/cameras/scenery_before_player.h"

#include "platform/draw/device.h"

// Of whom shall be seen, and of the picture right before the camera.
static std::vector<Vec3> PointsToSee(const Camera& camera, std::span<const Vec3> shown) {
  const Vec3 eye = camera.node->Position(), right = camera.node->Right(), up = camera.node->Up();
  std::vector<Vec3> points;
  for (const Vec3 feet : shown)
    for (const float height : {0.7f, 1.2f, 1.7f})
      for (const float aside : {-0.4f, 0.0f, 0.4f}) points.push_back(feet + Vec3(0, height, 0) + right * aside);
  for (const Vec3 feet : shown) points.push_back(feet + Vec3(0, 0.3f, 0));
  // closer points, so that thin stalks don't slip between them
  for (float aside = -0.3f; aside < 0.35f; aside += 0.1f) points.push_back(shown[0] + Vec3(0, 1, 0) + right * aside);
  // A grid of 3 by 3 points stands up to 4 m before the eye, but no further than a third of the
  // way to the player: at 9 m it is 3 m. The factor 0.7 keeps it inside the edges of the picture.
  const float near = std::min(4.0f, glm::distance(eye, shown[0]) / 3),
              high = std::tan(glm::radians(camera.fieldOfView / 2)) * near * 0.7f;
  for (const float x : {-1, 0, 1})
    for (const float y : {-1, 0, 1})
      points.push_back(eye + camera.node->Forward() * near + right * (x * high * camera.Aspect()) + up * (y * high));
  return points;
}

void SceneryBeforePlayer::ThinOut(const Camera& camera, std::span<const Vec3> shown) {
  constexpr float most = 0.92f, speed = 4, patience = 0.25f;  // a second, and seconds
  const float time = FrameClock::FrameTime();
  const Vec3 eye = camera.node->Position();
  // Everybody's time grows first; the loop below sets it back to 0 for what is still in the way.
  for (Thin& thin : thin_) thin.since += time;
  for (RepeatedMesh::Piece& piece : RepeatedMesh::Between(eye, PointsToSee(camera, shown))) {
    auto known = std::ranges::find(thin_, piece, &Thin::piece);
    if (known == thin_.end()) thin_.push_back({piece});
    else known->since = 0;
  }

  std::erase_if(thin_, [&](Thin& thin) {
    // From 0, the full 0.92 is reached in 0.23 seconds. A piece starts to get solid only after
    // 0.25 seconds out of the way, so it doesn't flicker when single frames miss it.
    const float share = std::clamp(thin.share + (thin.since < patience ? speed : -speed) * time, 0.0f, most);
    if (std::exchange(thin.share, share) != share && thin.piece.mesh) thin.piece.mesh->SetThin(thin.piece.spot, share);
    // SetThin has already received the 0 when an entry goes, so nothing is left thin.
    return !thin.piece.mesh || thin.share <= 0;
  });
  // The tiny vector keeps normalize from dividing by zero when the camera looks straight down.
  const Vec3 ahead = camera.node->Forward(), along = glm::normalize(Vec3(ahead.x, 0, ahead.z) + Vec3(0, 0, 1e-5f));
  GraphicsDevice::Current().globals.SetVector(
      "_PlayerPlace", {shown[0].y, along.x, along.z, glm::dot(shown[0], along)});
}

void SceneryBeforePlayer::End() {
  for (Thin& thin : std::exchange(thin_, {}))
    if (thin.piece.mesh) thin.piece.mesh->SetThin(thin.piece.spot, 0);
}
