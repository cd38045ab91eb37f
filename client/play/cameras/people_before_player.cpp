#include "play/cameras/people_before_player.h"

#include "entity/companions/mount_entity.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"

static constexpr float width = 0.45f, height = 0.9f;  // of anybody, from his middle

// From 0, beside him, to 1: seen from the camera, the other stands right before the player.
static float Covers(const Camera& camera, Vec3 player, Vec3 other) {
  const Vec3 eye = camera.node->Position(), ahead = camera.node->Forward();
  const float far = glm::dot(player - eye, ahead), near = glm::dot(other - eye, ahead);
  if (near <= 0.1f || near >= far) return 0;
  const Vec3 apart = (other - eye) - (player - eye) * (near / far);  // of the two in the picture, in metres at the other one
  const float both = 1 + near / far, soft = 0.4f;
  const float aside = (width * both - std::abs(glm::dot(apart, camera.node->Right()))) / soft;
  const float above = (height * both - std::abs(glm::dot(apart, camera.node->Up()))) / soft;
  return glm::clamp(std::min({aside, above, (far - near) / soft}), 0.0f, 1.0f);
}

void PeopleBeforePlayer::ThinOut(const Camera& camera, PlayerEntity& player) {
  constexpr float most = 0.7f;
  const Vec3 middle = player.CameraAimPosition() + Vec3(0, height, 0);
  const float reach = glm::distance(camera.node->Position(), middle);
  std::vector<Vec3> shown{middle};
  if (partner) {  // and nobody steps between the two
    const Vec3 theirs = partner->Position() + Vec3(0, height, 0);
    shown.push_back(theirs), shown.push_back(glm::mix(middle, theirs, 0.5f) + camera.node->Forward());
  }
  std::vector<Ref<BaseEntity>> before = std::exchange(thin_, {});
  for (auto& [id, entity] : EntityManager::Entities()) {
    if (!entity || !entity->Ready() || entity.get() == &player || entity == player.GetMountEntity()) continue;
    if (entity == partner || (entity == player.Target() && !entity->IsNeutrality())) continue;
    const Vec3 other = entity->Position() + Vec3(0, height, 0);
    if (glm::distance(other, middle) > reach) continue;
    float share = 0;
    for (const Vec3 place : shown) share = std::max(share, Covers(camera, place, other));
    if (share > 0) entity->SetThin(share * most), thin_.push_back(entity);
  }
  for (auto& entity : before) if (entity && std::ranges::count(thin_, entity) == 0) entity->SetThin(0);
}

void PeopleBeforePlayer::End() {
  for (auto& entity : std::exchange(thin_, {})) if (entity) entity->SetThin(0);
}
