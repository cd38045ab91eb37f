#include "play/cameras/talk_stage.h"

#include "entity/companions/mount_entity.h"
#include "entity/players/player_entity.h"

std::vector<Vec3> RoomOf(const BaseEntity& entity) {
  auto player = dynamic_cast<const PlayerEntity*>(&entity);
  const bool rides = player && player->GetMountEntity();
  // room for the figure, with some air around it
  const float radius = rides ? 1.2f : player ? 0.7f : 0.5f, height = rides ? 3.2f : BaseEntity::Height + 0.2f;
  std::vector<Vec3> corners;
  for (const Vec3 side : {Vec3(1, 0, 0), Vec3(-1, 0, 0), Vec3(0, 0, 1), Vec3(0, 0, -1)})
    for (const float above : {0.0f, height})
      corners.push_back(entity.CameraAimPosition() + side * radius + Vec3(0, above, 0));
  return corners;
}

// Each side of the free part is a plane through the eye; a point lies on its right side when the eye is far enough
// back.
Vec3 EyeThatShows(const Camera& camera, Quat rotation, std::span<const Vec3> points, const Box2& free, float nearest) {
  const Vec3 right = rotation * Vec3(1, 0, 0), up = rotation * Vec3(0, 1, 0), ahead = rotation * Vec3(0, 0, 1);
  const float high = std::tan(glm::radians(camera.fieldOfView / 2)), wide = high * camera.Aspect();
  struct Side {  // along one edge of the picture
    float low, high;  // slopes of the planes
    float most = 1e6f, least = -1e6f;
    void Add(float at, float depth) {
      most = std::min(most, at - low * depth);
      least = std::max(least, at - high * depth);
    }
    float Depth() const { return (most - least) / (high - low); }
    float At(float depth, float share) const { return glm::mix(most + low * depth, least + high * depth, share); }
  };
  Side across{(2 * free.x - 1) * wide, (2 * free.Right() - 1) * wide},
      upwards{(2 * free.y - 1) * high, (2 * free.Top() - 1) * high};
  float depth = 1e6f;
  for (const Vec3 point : points) {
    const float ownDepth = glm::dot(point, ahead);
    across.Add(glm::dot(point, right), ownDepth);
    upwards.Add(glm::dot(point, up), ownDepth);
    depth = std::min(depth, ownDepth - nearest);
  }
  depth = std::min({depth, across.Depth(), upwards.Depth()});
  constexpr float middle = 0.5f, nearWords = 0.1f;
  return right * across.At(depth, middle) + up * upwards.At(depth, nearWords) + ahead * depth;
}
