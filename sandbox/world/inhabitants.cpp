/*
 * Fills a scene with its monsters and persons and keeps those that walk moving. Populate adds them
 * from the place, or from the row of the scene if that lists its own, and collects the ones with a
 * speed and somewhere to go in one Walkers object. That object then takes a step for each of them
 * every StepTime, but only while players are in the scene. Walkers on a path stop for players who
 * speak with them; those that roam around a home don't.
 */
#include <algorithm>
#include <cmath>
#include <random>

#include "base/text.h"
#include "records/tasks.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"

namespace sandbox {
namespace {
constexpr double StepTime = 0.5;  // clients keep a walker moving for as long

// A monster or person that walks: along a fixed path, or here and there around a home.
struct Walker {
  // Keeps the object alive even after it has left the scene, so its scene must be checked before
  // each step.
  Ref<SceneObject> who;
  std::vector<Vec3> round;
  float radius = 0;  // of the home, which is round[0]
  // Index in `round` of the point that is walked to now.
  size_t next = 0;
  int rest = 0;  // steps to stand still
  bool listens = false;
};

bool LeadsTo(Player& player, int who) {
  for (const AcceptedTasks& task : AcceptedTasks::Of(player))
    if (task.submitNpc == who) return true;
  return false;
}
// True if a player has come to speak with `who`, or has a quest that leads there. Then `who` stands still.
bool IsSpokenTo(const Scene& scene, const SceneObject& who) {
  constexpr float near = 12;
  return std::ranges::any_of(scene.Players(), [&](const Ref<Player>& player) {
    return glm::distance(player->at, who.at) < near &&
        (player->Get(prop::Target) == who.id || LeadsTo(*player, who.configId));
  });
}

class Walkers : public Object {
 public:
  std::vector<Walker> all;

  void Begin(Scene& scene) {
    // The step holds a Ref to this object, which therefore outlives Populate, where it was made.
    scene.Every(StepTime, {this, [self = Ref<Walkers>(this)](Scene& here) {
      if (!here.Players().empty())
        for (Walker& walker : self->all)
          if (walker.who->scene) self->Step(walker, here);
      return true;
    }});
  }

 private:
  void Step(Walker& walker, const Scene& scene) {
    const Place& place = scene.place;
    SceneObject& who = *walker.who;
    // The target and the rest stay as they are. Afterwards the walker heads for the same point
    // from wherever it stands then.
    if (who.Get(prop::FightState) || who.Get(prop::Dead)) return;
    // `listened` is the state of the step before, so the halt below is sent once, when the
    // listening begins, and not at every step. A radius of 0 marks a fixed path.
    const bool listened = std::exchange(walker.listens, walker.radius == 0 && IsSpokenTo(scene, who));
    if (walker.listens && !listened) who.Walk(who.at, true);
    if (walker.listens) return;
    if (walker.rest > 0) {
      --walker.rest;
      return;
    }
    const Vec3 way = walker.round[walker.next] - who.at;
    // Height is left out of the distance. At a speed of 3, one step reaches 1.5; with 6 still to
    // go, the walker moves a quarter of the way. A point within reach is taken exactly, so nobody
    // walks past it.
    const float left = std::hypot(way.x, way.z), reach = float(who.Real(prop::MoveSpeed) * StepTime);
    if (left > reach) return who.Walk(who.at + way * (reach / left), false);
    who.Walk(walker.round[walker.next], true);
    if (walker.radius == 0) {
      walker.next = (walker.next + 1) % walker.round.size();
    } else {
      const Vec3 home = walker.round[0];
      const float turn = Share() * 6.28f, distance = Share() * walker.radius;
      // The home stays at index 0 and only the second point changes. A new roamer has just its
      // home as a target, so it arrives there first and then picks a point.
      walker.round.resize(2);
      walker.round[1] = place.OnGround(home.x + std::cos(turn) * distance, home.z + std::sin(turn) * distance);
      walker.next = 1;
      // 4 to 19 steps, which is 2 to 9.5 seconds.
      walker.rest = 4 + int(Share() * 16);
    }
  }
  float Share() { return std::uniform_real_distribution<float>()(dice_); }
  std::minstd_rand dice_{7};  // a fixed seed: all walk the same way after each start
};
}  // namespace

void Populate(Scene& scene) {
  const Place& place = scene.place;
  Ref<Walkers> walkers = New<Walkers>();
  auto patrol = [&](const std::string& name) -> const Place::Patrol* {
    auto found = std::ranges::find(place.patrols, name, &Place::Patrol::who);
    return found == place.patrols.end() ? nullptr : &*found;
  };
  auto add = [&](const std::string& name, Vec3 at, float turn, const Place::Patrol* round, float radius,
                 const PropertyList& properties = {}) {
    Ref<SceneObject> who = scene.Add(name, at, ToOrient(turn), properties);
    // A path has precedence over a radius: who has one gets radius 0 and never roams.
    if (who && who->Real(prop::MoveSpeed) > 0 && (round || radius > 0))
      walkers->all.push_back({who, round ? round->points : std::vector{at}, round ? 0 : radius});
    return who;
  };

  auto addPack = [&](const Place::Monsters& pack) {
    // The first one stands in the middle and alone takes the path that bears the pack's name. The
    // others stand in a ring at 0.6 of the radius: in a pack of 4 with radius 10, they are 6 away
    // at 90, 180 and 270 degrees.
    for (int i = 0; i < pack.count; ++i) {
      const float turn = 360.0f * float(i) / float(pack.count), angle = ToOrient(turn);
      const float distance = i == 0 ? 0 : pack.radius * 0.6f;
      const Vec3 at = place.OnGround(pack.at.x + std::cos(angle) * distance, pack.at.z + std::sin(angle) * distance);
      add(pack.name, i == 0 ? pack.at : at, turn, i == 0 ? patrol(pack.name) : nullptr, pack.radius,
          {{"Level", pack.level}, {"HPRatio", 100}});
    }
  };
  // Such a list replaces all people, monsters and paths of the place, because the function returns
  // at the end of this block.
  if (!scene.row.lives.empty()) {
    constexpr float ahead = 16, around = 14;
    const Place::Spot& entrance = place.Spawn(scene.row.spawn);
    const float facing = ToOrient(entrance.turn);
    for (auto& [name, count] : scene.row.lives) {
      Place::Monsters pack;
      // a group of this scene alone, around the entrance
      pack.name = name;
      pack.count = ParseInt(count, 1);
      pack.radius = around;
      pack.level = 0;
      pack.at = place.OnGround(entrance.at.x + std::cos(facing) * ahead, entrance.at.z + std::sin(facing) * ahead);
      addPack(pack);
    }
    return walkers->Begin(scene);
  }

  for (const Place::Spot& person : place.people) add(person.name, person.at, person.turn, patrol(person.name), 0);
  for (const Place::Monsters& pack : place.monsters) addPack(pack);
  for (const Place::Patrol& round : place.patrols)  // persons who only walk
    if (round.who == "walker") add(round.who, round.points.front(), 0, &round, 0);
  walkers->Begin(scene);
}

}  // namespace sandbox
