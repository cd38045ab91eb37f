#include <cmath>

#include "sandbox/answers/answers.h"

namespace sandbox {

// The client says a few times a second how its player moves; the others are shown the same.

static bool IsPlace(Vec3 at) {  // that can travel
  return std::abs(at.x) < 3000 && std::abs(at.y) < 3000 && std::abs(at.z) < 3000;
}

// Whoever comes near the end of a way goes on in the next place.
static void FollowWay(Player& p) {
  Ref<Scene> here = p.scene.Get();
  for (const Place::Way& way : here->place.ways) {
    if (std::hypot(way.at.x - p.at.x, way.at.z - p.at.z) > way.radius) continue;
    for (auto& [id, row] : p.world.tables.scenes)
      if (row.place == way.to && row.kind == here->row.kind) return p.Enter(id, way.spawn);
  }
}

ANSWERS {
  // Mode, for a rider the mount's mode as well, x, y, z, orientation, whether it stands, else where it heads.
  On(CLIENT_CUSTOMMSG_REQUEST_MOVE, [](Player& p, Args a) {
    const auto mode = MovementMode(a.Int(0));
    const int modes = mode == MovementMode::Mount ? 2 : 1;
    const Args way = a.From(modes);
    const Vec3 at(way.Real(0), way.Real(1), way.Real(2));
    if (!p.IsShown() || !IsPlace(at) || !std::isfinite(way.Real(3)) || !std::isfinite(way.Real(5))) return;
    p.at = at, p.orient = float(way.Real(3));

    std::vector<Variant> fields(a.All().begin(), a.All().begin() + modes);
    if (mode != MovementMode::Marriage) {
      const bool stands = way.Bool(4);
      fields.insert(fields.end(), {MivoPoint{.x = at.x, .y = at.y, .z = at.z}, stands});
      if (!stands) fields.push_back(way.Real(5));
    }
    p.Move(fields);
    FollowWay(p);
  });

  Word("put X Z: the player stands there at once", [](Player& p, Args a) {
    const Vec3 at(a.Real(0), 0, a.Real(1));
    if (!IsPlace(at)) throw std::runtime_error("too far away");
    p.Relocate(p.scene->place.OnGround(at.x, at.z), p.orient);
  });
}

}  // namespace sandbox
