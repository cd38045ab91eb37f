#pragma once
#include "base/enum_names.h"
#include "base/math.h"
#include "sandbox/world/server_object.h"
#include "sandbox/world/state.h"

namespace sandbox {
class Scene;

// Objects face an angle in radians, from x towards z. Layouts have degrees, from z towards x.
float ToOrient(float turn);
float OrientTowards(Vec3 from, Vec3 to);

enum class MovementMode { Run = 0, Mount = 2, ServerAction = 4, Rush, Pick, Marriage, Fish };

// Movements that the server forces on an object. The comments list the details that each needs, in this order. Speeds
// are in tenths of a metre a second. Paths are rows of the game's table of flight paths. Skill and action name a
// movement by its indexes, -1 for none.
ENUM(ServerActionType,
    Hitback = 1,  // speed
    HitOut,       // for a player the name of the movement, which may be empty; for others a path
    Rush,         // speed, orientation, skill, action
    Trajecotry,   // orientation, path, skill, action
    Pull,         // speed
    Fly,          // path
    DEAD_HITOUT,  // path
    Fly_Move);    // no details

// Something in a scene that is seen and moves: a player, a monster or a person.
class SceneObject : public ServerObject, public HasState {
 public:
  SceneObject(World& world, int configId);

  const int64_t id;
  const int configId;  // the row in the game's tables; 0 for players
  Vec3 at{0};
  float orient = 0;
  Weak<Scene> scene;  // none outside a scene

  void Walk(Vec3 to, bool stops);              // one step; the walk goes on from there unless it stops
  void Stop();                                 // ends a walk that would go on
  void Relocate(Vec3 to, float newOrient);     // at once; the object stands there
  void Turn(float newOrient, float speed);     // in radians a second
  void Move(std::span<const Variant> fields);  // tells the others a movement: its mode, then what that mode needs

  // These are sent to the player's own client, too. First they call LetGo, to end whatever holds the player.
  void Carry(ServerActionType how, Vec3 to, std::span<const Variant> details);  // for `details` see ServerActionType
  void Pose(MovementMode mode);  // until the next movement
  void Die(SceneObject* killer = nullptr);  // once, until the property "Dead" is 0 again

  virtual bool IsShown() const { return true; }  // to others; a player is shown once the client has loaded the scene
  AddSceneObjectMessage Added() const { return {id, configId, at.x, at.y, at.z, orient, {}}; }

 private:
  bool goesOn_ = false, isPosed_ = false;

 protected:
  ObjectReference Reference() const override { return ObjectReference::SceneObject(id); }
  void Tell(const NetSender& message, bool toOthers) override;
};

}  // namespace sandbox
