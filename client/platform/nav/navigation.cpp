/*
 * Answers questions about walking on the one mesh in `current`. The position queries first use
 * FindSpot to get from a world position to a polygon, then let Detour search, slide or cast a ray
 * from there. Along combines the ray and the slide to steer around walls, and NavAgent writes the
 * results to its node.
 */
#include "platform/nav/navigation.h"

#include "platform/nav/nav_data.h"

REGISTER(NavMeshSource);
REGISTER(NavAgent);

static Ref<NavMesh> current;
static const dtQueryFilter everything;
// Makes gates expensive but not forbidden, so a target beside one can still be reached. Two metres
// through a gate's area count as 100, so a longer way round is taken if it costs less.
static const dtQueryFilter aroundGates = [] {
  constexpr float detour = 50;  // a metre near a gate counts as this many
  dtQueryFilter filter;
  filter.setAreaCost(NavMeshData::gate, detour);
  return filter;
}();

void Navigation::Use(Ref<NavMesh> mesh) { current = std::move(mesh); }

namespace {
struct Spot {
  dtPolyRef polygon = 0;
  Vec3 point{0};
};
// `polygon` stays 0 if nothing is near. The search box reaches at least 2 up and down, even if
// `distance` is smaller, so that a height difference doesn't hide the ground.
Spot FindSpot(dtNavMeshQuery& query, Vec3 at, float distance) {
  Spot spot;
  Vec3 reach(distance, std::max(distance, 2.0f), distance);
  query.findNearestPoly(&at.x, &reach.x, &everything, &spot.polygon, &spot.point.x);
  return spot;
}
constexpr int longest = 512;  // the longest path, in polygons
}  // namespace

std::optional<Vec3> Navigation::Nearest(Vec3 point, float distance) {
  if (!current) return std::nullopt;
  Spot spot = FindSpot(*current->data_->query, point, distance);
  // The box reaches beyond `distance` in its corners and in height. With a distance of 1, ground
  // 1.5 below is found but rejected here.
  if (!spot.polygon || glm::distance(spot.point, point) > distance) return std::nullopt;
  return spot.point;
}

bool Navigation::FindPath(Vec3 from, Vec3 to, NavPath& path) {
  // Reset first, so that an early return leaves an empty, invalid path and not the result of an
  // earlier search.
  path.count = 0;
  path.status = NavPath::Status::Invalid;
  if (!current) return false;
  dtNavMeshQuery& query = *current->data_->query;
  Spot start = FindSpot(query, from, 2), end = FindSpot(query, to, 2);
  if (!start.polygon || !end.polygon) return false;
  dtPolyRef polygons[longest];
  int count = 0;
  query.findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &aroundGates, polygons, &count, longest);
  if (count == 0) return false;
  bool complete = polygons[count - 1] == end.polygon;
  // If the target's polygon wasn't reached, the search ends at the nearest one it found. The end
  // point must move onto that polygon, because the corners are worked out inside the chain of
  // polygons.
  if (!complete) query.closestPointOnPoly(polygons[count - 1], &end.point.x, &end.point.x, nullptr);
  query.findStraightPath(&start.point.x, &end.point.x, polygons, count, &path.points[0].x, nullptr, nullptr,
      &path.count, int(path.points.size()));
  path.status = complete ? NavPath::Status::Complete : NavPath::Status::Partial;
  return path.count > 0;
}

std::optional<Vec3> Navigation::Move(Vec3 from, Vec3 offset) {
  if (!current) return std::nullopt;
  dtNavMeshQuery& query = *current->data_->query;
  Spot start = FindSpot(query, from, 1);
  if (!start.polygon) return std::nullopt;
  // Doesn't start at the nearest point. Below a step, that point is farther back, and a climbing character would never
  // get up.
  Vec3 end = from + offset, reached;
  dtPolyRef visited[32];
  int count = 0;
  query.moveAlongSurface(start.polygon, &start.point.x, &end.x, &everything, &reached.x, visited, &count, 32);
  // The slide doesn't follow the exact height of the ground, so the height is read from the last
  // polygon visited.
  if (count > 0) query.getPolyHeight(visited[count - 1], &reached.x, &reached.y);
  return reached;
}

bool Navigation::IsFree(Vec3 from, Vec3 to) {
  if (!current) return false;
  Spot start = FindSpot(*current->data_->query, from, 1);
  // The fraction of the way to the first wall, or a huge number if there is none. If a 5 m way is
  // blocked at 0.999, only 0.005 m are missing, which still counts as free.
  float reached = 0;
  Vec3 normal;
  dtPolyRef passed[64];
  int count = 0;
  if (!start.polygon ||
      dtStatusFailed(current->data_->query->raycast(
          start.polygon, &start.point.x, &to.x, &everything, &reached, &normal.x, passed, &count, 64)))
    return false;
  // Places right at the edge are reported as walls.
  return reached > 1 || (1 - reached) * glm::distance(start.point, to) < 0.02f;
}

Vec3 Navigation::Along(Vec3 from, Vec3 way) {
  // In metres. If a slide would be shorter, the character keeps walking straight at the wall.
  constexpr float least = 0.3f;
  if (IsFree(from, from + way)) return way;
  if (const auto end = Move(from, way)) {
    // Height is left out, so that a slope doesn't make a blocked slide look long enough.
    const Vec3 slide = (*end - from) * Vec3(1, 0, 1);
    if (glm::length(slide) > least) return slide;
  }
  // Tries the smaller sidestep first, on both sides. For a way of (0, 0, 1), the first test goes
  // to (-0.5, 0, 0) and then ahead from there. If both are free, the result is (-1, 0, 0).
  for (float aside : {0.5f, -0.5f, 1.0f, -1.0f}) {
    const Vec3 beside = Vec3(-way.z, 0, way.x) * aside;
    if (IsFree(from, from + beside) && IsFree(from + beside, from + beside + way)) return glm::normalize(beside);
  }
  return way;
}

Navigation::Triangles Navigation::Triangulate() {
  Triangles all;
  if (!current) return all;
  const dtNavMesh& mesh = *current->data_->mesh;
  for (int t = 0; t < mesh.getMaxTiles(); ++t) {
    const dtMeshTile* tile = mesh.getTile(t);
    if (!tile || !tile->header) continue;
    for (int i = 0; i < tile->header->polyCount; ++i) {
      const dtPoly& polygon = tile->polys[i];
      // A jump is only a line between two points and has no surface.
      if (polygon.getType() == DT_POLYTYPE_OFFMESH_CONNECTION) continue;
      int first = int(all.points.size());
      for (int v = 0; v < polygon.vertCount; ++v) {
        const float* at = &tile->verts[polygon.verts[v] * 3];
        all.points.push_back({at[0], at[1], at[2]});
      }
      // Splits the polygon into a fan around its first point. Four points starting at index 10
      // give 10, 11, 12 and 10, 12, 13.
      for (int v = 2; v < polygon.vertCount; ++v)
        all.corners.insert(all.corners.end(), {first, first + v - 1, first + v});
    }
  }
  return all;
}

bool NavAgent::Move(Vec3 offset) {
  const auto reached = Navigation::Move(node->Position(), offset);
  if (reached) node->SetPosition(*reached);
  return reached.has_value();
}
bool NavAgent::Warp(Vec3 point) {
  auto spot = Navigation::Nearest(point, 5);
  if (spot) node->SetPosition(*spot);
  return spot.has_value();
}
