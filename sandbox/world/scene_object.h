#pragma once
#include "base/math.h"
#include "sandbox/world/thing.h"

namespace sandbox {
class Scene;

// The facing of things travels as radians from x towards z; layouts have degrees from z towards x.
float ToOrient(float turn);
float OrientTowards(Vec3 from, Vec3 to);

// Something in a scene that is seen and moves: a player, a monster, a person.
class SceneObject : public Thing {
 public:
  SceneObject(World& world, int configId);

  const int64_t id;
  const int configId;  // the row of the game's tables; 0 for players
  Vec3 at{0};
  float orient = 0;
  Weak<Scene> scene;  // none outside one

  void Walk(Vec3 to, bool stops);              // one step of a walk, which goes on from there unless it stops
  void Relocate(Vec3 to, float newOrient);     // at once
  void Move(std::span<const Variant> fields);  // the movement's mode, then what that mode needs

  virtual bool IsShown() const { return true; }  // to others: a player is once its client has loaded the scene
  AddSceneObjectMessage Added() const { return {id, configId, at.x, at.y, at.z, orient, {}}; }

 protected:
  ObjectReference Reference() const override { return ObjectReference::SceneObject(id); }
  void Tell(const NetSender& message, bool toOthers) override;
};

}  // namespace sandbox
