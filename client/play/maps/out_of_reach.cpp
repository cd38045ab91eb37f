/*
 * Looks for a boss within 5 metres of the goal and, if there is one, follows the path backwards
 * from its end to the first point far enough from the lair. The goal itself is returned if no boss
 * is near or no point of the way is far enough.
 */
#include "play/maps/out_of_reach.h"

#include "net/net_object_manager.h"
#include "scenes/ways/path_finding_manager.h"
#include "tables/maps.h"
#include "tables/npcs.h"

Vec3 OutOfReachOfBosses(Vec3 from, Vec3 goal) {
  constexpr int Boss = 0;
  constexpr float Body = 5, Margin = 2;
  auto rows = ConfigManager::Get<MapPositionICfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  if (!rows) return goal;
  for (auto& [id, row] : rows->Entries()) {
    const Vec3 lair(row.posX, row.posY, row.posZ);
    auto kind = FindNpc(row.npcID);
    if (row.Type != Boss || !kind || glm::distance(goal, lair) > Body) continue;
    const float apart = float(kind->SpringRange) + Margin;
    std::vector<Vec3> way;
    PathFindingManager::CalculatePath(from, goal, way);
    // Goes back in steps of 2% of each section. For a SpringRange of 8 the distance is 10, so on a
    // straight way of 40 that ends at the lair, 9.6 is too near and 10.4 is taken. A way with
    // fewer than two corners skips the loop.
    for (size_t corner = way.size(); corner-- > 1;)
      for (float back = 0; back <= 1; back += 0.02f)
        if (const Vec3 stop = glm::mix(way[corner], way[corner - 1], back); glm::distance(stop, lair) >= apart)
          return stop;
  }
  return goal;
}
