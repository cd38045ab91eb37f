#include "sandbox/world/scene_object.h"

#include <cmath>

#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"

namespace sandbox {

float ToOrient(float turn) { return glm::radians(90 - turn); }
float OrientTowards(Vec3 from, Vec3 to) { return std::atan2(to.z - from.z, to.x - from.x); }

SceneObject::SceneObject(World& world, int configId) : Thing(world), id(world.NewId()), configId(configId) {}

void SceneObject::Tell(const NetSender& message, bool) {
  if (Ref<Scene> here = scene.Get()) here->Tell(message, nullptr);
}

void SceneObject::Move(std::span<const Variant> fields) {
  std::vector<Variant> values{id};
  values.insert(values.end(), fields.begin(), fields.end());
  Ref<Scene> here = scene.Get();
  if (here && IsShown()) here->Tell(world.write.Custom(SERVER_CUSTOMMSG_MOVE, values), this);
}

void SceneObject::Walk(Vec3 to, bool stops) {
  const bool turns = to.x != at.x || to.z != at.z;
  if (turns) orient = OrientTowards(at, to);
  at = to;
  std::vector<Variant> fields{0, MivoPoint{.x = to.x, .z = to.z}, stops};
  if (!stops) fields.push_back(orient);
  Move(fields);
}

void SceneObject::Relocate(Vec3 to, float newOrient) {
  constexpr int PositionAndOrient = 3;
  at = to, orient = newOrient;
  Tell(world.write.Custom(SERVER_CUSTOMMSG_RELOCATE, {id, PositionAndOrient, to.x, to.y, to.z, newOrient}), true);
}

}  // namespace sandbox
