#pragma once
#include "base/enum_names.h"
#include "base/math.h"
#include "sandbox/world/state.h"
#include "sandbox/world/thing.h"

namespace sandbox {
class Scene;

// The facing of things travels as radians from x towards z; layouts have degrees from z towards x.
float ToOrient(float turn);
float OrientTowards(Vec3 from, Vec3 to);

enum class MovementMode { Run = 0, Mount = 2, ServerAction = 4, Rush, Pick, Marriage, Fish };

// Ways that the server decides. Each needs details of its own, in this order: speeds are tenths of a metre a second,
// paths are rows of the game's table of flight paths, skill and action are the places of a movement, -1 for none.
ENUM(ServerActionType,
    Hitback = 1,  // speed
    HitOut,       // a player: the name of the movement, may be empty; others: path
    Rush,         // speed, orientation, skill, action
    Trajecotry,   // orientation, path, skill, action
    Pull,         // speed
    Fly,          // path
    DEAD_HITOUT,  // path
    Fly_Move);    // nothing

// Something in a scene that is seen and moves: a player, a monster, a person.
class SceneObject : public Thing, public HasState {
 public:
  SceneObject(World& world, int configId);

  const int64_t id;
  const int configId;  // the row of the game's tables; 0 for players
  Vec3 at{0};
  float orient = 0;
  Weak<Scene> scene;  // none outside one

  void Walk(Vec3 to, bool stops);              // one step of a walk, which goes on from there unless it stops
  void Stop();                                 // a walk that would go on
  void Relocate(Vec3 to, float newOrient);     // at once, and on his feet
  void Turn(float newOrient, float speed);     // radians a second
  void Move(std::span<const Variant> fields);  // the movement's mode, then what that mode needs; to the others

  // What happens to somebody, told to the player's own client too. What has held him ends first, see LetGo.
  void Carry(ServerActionType how, Vec3 to, std::span<const Variant> details);  // see the type
  void Pose(MovementMode mode);  // until the next movement
  void Die(SceneObject* killer = nullptr);  // once, until the property "Dead" is 0 again

  virtual bool IsShown() const { return true; }  // to others: a player is once its client has loaded the scene
  AddSceneObjectMessage Added() const { return {id, configId, at.x, at.y, at.z, orient, {}}; }

 private:
  bool goesOn_ = false, isPosed_ = false;

 protected:
  ObjectReference Reference() const override { return ObjectReference::SceneObject(id); }
  void Tell(const NetSender& message, bool toOthers) override;
};

}  // namespace sandbox
