#include "records/moving.h"
#include "records/tasks.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// Moves objects that don't walk by themselves: pushes, flights, poses. Skills and other features use the same
// functions.

static Vec3 Target(const SceneObject& who, double x, double z) {
  Ref<Scene> here = who.scene.Get();
  if (!here) throw std::runtime_error("it is in no scene");
  return here->place.OnGround(float(x), float(z));
}

// Moves on in steps of half a second, as all walkers do.
static void WalkOn(Ref<SceneObject> who, Vec3 to) {
  constexpr double StepTime = 0.5;
  Ref<Scene> here = who->scene.Get();
  const float speed = float(who->Real(prop::MoveSpeed)), left = glm::length(to - who->at),
              reach = float((speed > 0 ? speed : 2) * StepTime);
  if (!here) return;
  if (left <= reach) return who->Walk(to, true);
  who->Walk(who->at + (to - who->at) * (reach / left), false);
  here->After(StepTime, {who.get(), [who, to](Scene&) { WalkOn(who, to); }});
}

// Returns the details of an action. `value` is the path or the speed that the server command names.
static std::vector<Variant> Details(const SceneObject& who, ServerActionType how, Vec3 to, int value) {
  const float orient = OrientTowards(who.at, to);
  const bool isPlayer = dynamic_cast<const Player*>(&who);
  switch (how) {
    case ServerActionType::Hitback:
    case ServerActionType::Pull: return {value > 0 ? value : 80};
    case ServerActionType::Rush: return {value > 0 ? value : 100, orient, -1, -1};
    case ServerActionType::Trajecotry: return {orient, value, -1, -1};
    case ServerActionType::HitOut: return {isPlayer ? Variant("") : Variant(value)};
    case ServerActionType::Fly:
    case ServerActionType::DEAD_HITOUT: return {value};
    case ServerActionType::Fly_Move: return {};
  }
  return {};
}

ANSWERS {
  On<TakePose>([](Player& p, const TakePose& wish) {
    if (wish.pose == TakePose::Stands && p.Get(prop::MountFacadeState)) return;  // the player never sat down
    p.Pose(wish.pose == TakePose::Gathers ? MovementMode::Pick : MovementMode::Run);
  });

  // WHO is me, a player's name or object:ID.
  Word("walk WHO X Z: makes a player or monster walk there", [](Player& p, Args a) {
    SceneObject& who = FindSomebody(p, a.Text(0));
    WalkOn(&who, Target(who, a.Real(1), a.Real(2)));
  });
  Word("turn WHO DEGREES: turns a player or monster; 0 looks north",
      [](Player& p, Args a) { FindSomebody(p, a.Text(0)).Turn(ToOrient(float(a.Real(1))), 3); });
  Word(
      "carry WHO HOW X Z [VALUE]: moves a player or monster by force. HOW is Hitback, HitOut, Rush, Trajecotry, Pull, "
      "Fly, DEAD_HITOUT or Fly_Move; VALUE is a speed or a path",
      [](Player& p, Args a) {
    SceneObject& who = FindSomebody(p, a.Text(0));
    const auto how = ValueOf<ServerActionType>(a.Text(1));
    if (!how) throw std::runtime_error("nobody is carried by " + a.Text(1));
    const Vec3 to = Target(who, a.Real(2), a.Real(3));
    who.Carry(*how, to, Details(who, *how, to, a.Int(4)));
  });
  Word("pose WHO MODE: sets the pose: 0 walks, 6 gathers, 7 sits in the wedding carriage, 8 fishes",
      [](Player& p, Args a) { FindSomebody(p, a.Text(0)).Pose(MovementMode(a.Int(1))); });
}

}  // namespace sandbox
