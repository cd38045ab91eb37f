#include <cmath>

#include "records/moving.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// Clients report several times a second how their player moves. The server shows it to the others.

static bool IsPlace(Vec3 at) {  // true if the position fits into a message
  return std::abs(at.x) < 3000 && std::abs(at.y) < 3000 && std::abs(at.z) < 3000;
}

struct Wayfarer {
  using EndsWithServer = void;
  int64_t at = 0;  // index of the exit that the player stands on, plus 1; 0: none
};

static bool IsAt(const Player& p, const Place::Way& way) {
  return std::hypot(way.at.x - p.at.x, way.at.z - p.at.z) <= way.radius;
}

static const SceneRow* Beyond(const Player& p, const Place::Way& way) {
  for (auto& [id, row] : p.world.tables.scenes)
    if (row.place == way.to && row.kind == p.scene->row.kind && row.isCross == p.scene->row.isCross) return &row;
  return nullptr;
}

// Returns the level of the weakest monsters there, or 0 if there are none.
static int LevelOf(const Place& place) {
  int level = 0;
  for (const Place::Monsters& pack : place.monsters) level = level == 0 ? pack.level : std::min(level, pack.level);
  return level;
}

// Moves a player who comes to an exit to the next place. If all monsters there are too strong, the player is warned,
// and only goes on after staying there for a few seconds.
static void FollowWay(Player& p) {
  if (p.scene->row.kind == SceneRow::Instance) return;  // exits of the original place don't work in its instances
  constexpr int bold = 3;  // levels by which a player may be weaker than the monsters
  constexpr double toThink = 4;
  Ref<Scene> here = p.scene.Get();
  const std::vector<Place::Way>& ways = here->place.ways;
  int64_t& at = p.State<Wayfarer>().at;
  const auto way = std::ranges::find_if(ways, [&](const Place::Way& one) { return IsAt(p, one) && Beyond(p, one); });
  const int64_t before = std::exchange(at, way == ways.end() ? 0 : way - ways.begin() + 1);
  if (at == 0 || at == before) return;
  const SceneRow& next = *Beyond(p, *way);
  const int level = LevelOf(p.world.tables.places.at(next.place));
  auto go = [&p, id = next.id, spawn = way->spawn, &at] {
    at = 0;
    p.Enter(id, spawn);
  };
  if (p.Get(prop::Level) + bold >= level) return go();
  p.Notice("way_is_hard", {"minmap_name_" + std::to_string(next.id), level});
  here->After(toThink, {&p, [&p, stays = at, go](Scene& scene) {
    if (p.scene.Get() == &scene && p.State<Wayfarer>().at == stays && !p.Get(prop::Dead)) go();
  }});
}

ANSWERS {
  // The values are: mode, the mount's mode for riders, x, y, z, orientation, whether the player stands, and otherwise
  // the direction.
  On<TellMovement>([](Player& p, const TellMovement& told) {
    const Args a(told.movement);
    const auto mode = MovementMode(a.Int(0));
    const int modes = mode == MovementMode::Mount ? 2 : 1;
    const Args way = a.From(modes);
    const Vec3 at(way.Real(0), way.Real(1), way.Real(2));
    if (!p.IsShown() || !IsPlace(at)) return;
    p.at = at;
    p.orient = float(way.Real(3));

    std::vector<Variant> fields = a.First(modes);
    if (mode != MovementMode::Marriage) {
      const bool stands = way.Bool(4);
      fields.insert(fields.end(), {MivoPoint{.x = at.x, .y = at.y, .z = at.z}, stands});
      if (!stands) fields.push_back(way.Real(5));
    }
    p.Move(fields);
    FollowWay(p);
  });

  Word("put X Z: moves the player to this point at once", [](Player& p, Args a) {
    const Vec3 at(a.Real(0), 0, a.Real(1));
    if (!IsPlace(at)) throw std::runtime_error("too far away");
    p.Relocate(p.scene->place.OnGround(at.x, at.z), p.orient);
  });
}

}  // namespace sandbox
