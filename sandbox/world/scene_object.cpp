/*
 * Moves, turns, poses and kills an object, and tells clients about it. The server's position
 * changes at once to the target, while the message describes the movement for clients to show.
 * Walking is told to the others only, but forced movements also reach the player's own client and
 * first free the player from whatever holds them. Outside a scene the state still changes, but no
 * message goes out.
 */
#include "sandbox/world/scene_object.h"

#include <cmath>

#include "records/moving.h"
#include "sandbox/world/fallen.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"

namespace sandbox {

// Converts between the two conventions: 0 degrees in a layout becomes half pi, which faces z, and
// 90 degrees becomes 0, which faces x.
float ToOrient(float turn) { return glm::radians(90 - turn); }
float OrientTowards(Vec3 from, Vec3 to) { return std::atan2(to.z - from.z, to.x - from.x); }

SceneObject::SceneObject(World& world, int configId) : ServerObject(world), id(world.NewId()), configId(configId) {}

void SceneObject::Tell(const NetSender& message, bool) {
  if (Ref<Scene> here = scene.Get()) here->Tell(message, nullptr);
}

static NetSender MoveMessage(const SceneObject& who, std::span<const Variant> fields) {
  return who.world.write.Custom(SomebodyMoves{.who = who.id, .movement = {fields.begin(), fields.end()}});
}

void SceneObject::Move(std::span<const Variant> fields) {
  Ref<Scene> here = scene.Get();
  if (here && IsShown()) here->Tell(MoveMessage(*this, fields), this);
}

// Does nothing for objects other than players.
static void Free(SceneObject& who, MovementMode next) {
  if (auto* player = dynamic_cast<Player*>(&who)) LetGo(*player, next);
}

void SceneObject::Carry(ServerActionType how, Vec3 to, std::span<const Variant> details) {
  const bool isPush = how == ServerActionType::Hitback || how == ServerActionType::Pull;
  Free(*this, isPush ? MovementMode::Mount : MovementMode::ServerAction);  // a push leaves the player on the mount
  // The mode comes first, then its values. A Hitback at 8 metres a second is sent as 4, 1, the
  // target, 80.
  std::vector<Variant> fields{int(MovementMode::ServerAction), int(how), MivoPoint{.x = to.x, .y = to.y, .z = to.z}};
  fields.insert(fields.end(), details.begin(), details.end());
  at = to;
  Tell(MoveMessage(*this, fields), true);
}

static NetSender PlaceMessage(const SceneObject& who) {
  return who.world.write.Custom(SomebodyIsPut{.who = who.id, .values = {who.at.x, who.at.y, who.at.z, who.orient}});
}

void SceneObject::Pose(MovementMode mode) {
  Free(*this, mode);
  isPosed_ = mode != MovementMode::Run;
  std::vector<Variant> fields{int(mode)};
  if (mode == MovementMode::Run) fields.insert(fields.end(), {MivoPoint{.x = at.x, .y = at.y, .z = at.z}, true});
  else if (Ref<Scene> here = scene.Get(); here && IsShown()) here->Tell(PlaceMessage(*this), this);  // the walk goes on
  Tell(MoveMessage(*this, fields), true);
}

void SceneObject::Die(SceneObject* killer) {
  // Dead is set before the calls below, so a further Die from within them returns here.
  if (Get(prop::Dead)) return;
  Set({{"HP", 0}, {"HPRatio", 0}, {"Dead", 1}});
  Killed(*this, killer);
  HasFallen(*this, killer);
}

void SceneObject::Turn(float newOrient, float speed) {
  // Has to be sent before orient changes, as it names the old angle.
  Tell(world.write.Custom(SomebodyTurns{.who = id, .from = orient, .to = newOrient, .speed = speed}), true);
  orient = newOrient;
}

void SceneObject::Walk(Vec3 to, bool stops) {
  // A step on the spot, as from Stop, has no direction; the angle would come out as 0 and turn the
  // object towards x.
  const bool turns = to.x != at.x || to.z != at.z;
  if (turns) orient = OrientTowards(at, to);
  at = to;
  std::vector<Variant> fields{0, MivoPoint{.x = to.x, .z = to.z}, stops};
  if (!stops) fields.push_back(orient);
  goesOn_ = !stops;
  Move(fields);
}
void SceneObject::Stop() {
  if (goesOn_) Walk(at, true);
}

void SceneObject::Relocate(Vec3 to, float newOrient) {
  // Pose already calls Free, hence the else. It also sends the old place, so it must run before at
  // changes.
  if (isPosed_) Pose(MovementMode::Run);  // clients don't move players who gather or fish
  else Free(*this, MovementMode::Run);
  at = to;
  orient = newOrient;
  Tell(PlaceMessage(*this), true);
}

}  // namespace sandbox
