/*
 * Casts a ray of length 1 forward from the mover, triggers included, and tests the hit node's
 * layer.
 */
#include "world/scene/air_wall_manager.h"

#include "core/helpers/layer.h"
#include "platform/physics/physics.h"

bool AirWallManager::CheckAirWallHit(Ref<Node> mover, int) {
  auto hit = Physics::Ray(mover->Position(), mover->Forward(), 1, ~0u, Physics::Triggers::Hit);
  return hit && hit->node()->layer == Layer::AirWall;
}
