/*
 * Turns level geometry into a navigation mesh and loads the result. Build converts the walker's
 * size to cells, fills a height field with the triangles, cuts out blocks, marks gates, and
 * derives regions, outlines and polygons. Pack then writes these with the jumps into one string of
 * Detour data. Load takes such a string and prepares the mesh and its query object. Failed checks
 * in either direction end in a std::runtime_error.
 */
#include "platform/nav/nav_mesh.h"

#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <cmath>
#include <cstring>
#include <stdexcept>

#include "platform/nav/nav_data.h"

REGISTER(NavMesh);

NavMesh::NavMesh() = default;
NavMesh::~NavMesh() = default;

// The steps of Recast, from triangles to polygons. Each keeps the data that the next one needs.
namespace {
// Recast's objects need their own free functions. As deleters they also run when Check throws
// halfway through.
template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;

void Check(bool done, const char* step) {
  if (!done) throw std::runtime_error(std::string("the navigation mesh cannot be built: ") + step);
}

// Recast counts in cells. By default a cell is 0.2 wide and 0.1 high, so a height of 1.9 becomes
// 19, a step of 0.5 becomes 5 and a radius of 0.4 becomes 2. Height and radius round up to leave
// enough room, and the step rounds down so that nobody climbs higher than allowed.
rcConfig Measures(const WalkGround& ground, const WalkerSize& walker) {
  rcConfig c{};
  c.cs = walker.cell;
  c.ch = walker.cell / 2;
  c.walkableSlopeAngle = walker.slope;
  c.walkableHeight = int(std::ceil(walker.height / c.ch));
  c.walkableClimb = int(walker.step / c.ch);
  c.walkableRadius = int(std::ceil(walker.radius / c.cs));
  c.maxEdgeLen = int(12 / c.cs);
  c.maxSimplificationError = 1.3f;
  // Counted in cells: at a cell size of 0.2, 64 cells cover 64 * 0.04 = 2.56 square metres.
  // Smaller isolated regions are dropped, and regions below the next value are merged with
  // neighbours where possible.
  c.minRegionArea = 64;
  c.mergeRegionArea = 400;
  c.maxVertsPerPoly = DT_VERTS_PER_POLYGON;
  c.detailSampleDist = c.cs * 6;
  c.detailSampleMaxError = c.ch;
  // Reads the points as plain floats, three for each, and needs at least one. Build checks that
  // before.
  rcCalcBounds(&ground.points[0].x, int(ground.points.size()), c.bmin, c.bmax);
  rcCalcGridSize(c.bmin, c.bmax, c.cs, &c.width, &c.height);
  return c;
}

Held<rcCompactHeightfield> Spaces(rcContext& context, const WalkGround& ground, const rcConfig& c) {
  Held<rcHeightfield> field(rcAllocHeightfield(), rcFreeHeightField);
  Check(rcCreateHeightfield(&context, *field, c.width, c.height, c.bmin, c.bmax, c.cs, c.ch), "too large");
  int count = int(ground.corners.size() / 3);
  // Zero means not walkable. The next call changes only triangles that are flat enough, and the
  // steep ones still go into the field as solid ground.
  std::vector<uint8_t> areas(count, 0);
  const float* points = &ground.points[0].x;
  rcMarkWalkableTriangles(
      &context, c.walkableSlopeAngle, points, int(ground.points.size()), ground.corners.data(), count, areas.data());
  Check(rcRasterizeTriangles(&context, points, int(ground.points.size()), ground.corners.data(), areas.data(), count,
            *field, c.walkableClimb),
      "its triangles");
  // The order matters: this makes low obstacles walkable, and the ledge filter after it may take
  // some of them away again.
  rcFilterLowHangingWalkableObstacles(&context, c.walkableClimb, *field);
  rcFilterLedgeSpans(&context, c.walkableHeight, c.walkableClimb, *field);
  rcFilterWalkableLowHeightSpans(&context, c.walkableHeight, *field);

  Held<rcCompactHeightfield> spaces(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
  Check(rcBuildCompactHeightfield(&context, c.walkableHeight, c.walkableClimb, *field, *spaces), "its spaces");
  // Before the edges shrink, so that walkers keep their distance from blocks, too.
  for (const WalkGround::Block& block : ground.blocks)
    rcMarkConvexPolyArea(&context, &block.corners[0].x, 4, block.low, block.high, RC_NULL_AREA, *spaces);
  // Afterwards the mesh describes where a walker's centre may be, so the queries don't need a
  // radius.
  Check(rcErodeWalkableArea(&context, c.walkableRadius, *spaces), "its edges");
  // A gate at height 10 marks the ground from 8 to 14. It stays walkable but gets its own area
  // type. This must precede the regions, which are split where the type changes.
  for (const auto& [at, radius] : ground.gates) {
    constexpr float below = 2, height = 6;
    const Vec3 foot = at - Vec3(0, below, 0);
    rcMarkCylinderArea(&context, &foot.x, radius, height, NavMeshData::gate, *spaces);
  }
  Check(rcBuildDistanceField(&context, *spaces) &&
          rcBuildRegions(&context, *spaces, 0, c.minRegionArea, c.mergeRegionArea),
      "its regions");
  return spaces;
}

std::string Pack(const WalkerSize& walker, const rcConfig& c, const rcPolyMesh& polygons,
    const rcPolyMeshDetail& detail, const std::vector<std::pair<Vec3, Vec3>>& jumps) {
  // Six floats per jump, start and end. These vectors must live until dtCreateNavMeshData has run,
  // because the parameters only point to them.
  std::vector<float> ends, radii(jumps.size(), walker.radius);
  for (auto& [from, to] : jumps) ends.insert(ends.end(), {from.x, from.y, from.z, to.x, to.y, to.z});
  // Jumps need a flag as well, or the queries would ignore them.
  std::vector<uint16_t> flags(jumps.size(), 1);
  std::vector<uint8_t> areas(jumps.size(), 0), directions(jumps.size(), DT_OFFMESH_CON_BIDIR);
  dtNavMeshCreateParams p{};
  p.verts = polygons.verts;
  p.vertCount = polygons.nverts;
  p.polys = polygons.polys;
  p.polyAreas = polygons.areas;
  p.polyFlags = polygons.flags;
  p.polyCount = polygons.npolys;
  p.nvp = polygons.nvp;
  p.detailMeshes = detail.meshes;
  p.detailVerts = detail.verts;
  p.detailVertsCount = detail.nverts;
  p.detailTris = detail.tris;
  p.detailTriCount = detail.ntris;
  p.offMeshConVerts = ends.data();
  p.offMeshConRad = radii.data();
  p.offMeshConFlags = flags.data();
  p.offMeshConAreas = areas.data();
  p.offMeshConDir = directions.data();
  p.offMeshConCount = int(jumps.size());
  // These three are in world units again, not in cells.
  p.walkableHeight = walker.height;
  p.walkableRadius = walker.radius;
  p.walkableClimb = walker.step;
  std::memcpy(p.bmin, polygons.bmin, sizeof p.bmin);
  std::memcpy(p.bmax, polygons.bmax, sizeof p.bmax);
  p.cs = c.cs;
  p.ch = c.ch;
  p.buildBvTree = true;
  uint8_t* bytes = nullptr;
  int size = 0;
  Check(dtCreateNavMeshData(&p, &bytes, &size), "nothing can be walked on");
  std::string data(reinterpret_cast<char*>(bytes), size_t(size));
  dtFree(bytes);
  return data;
}
}  // namespace

std::string NavMesh::Build(const WalkGround& ground, const WalkerSize& walker) {
  Check(!ground.points.empty() && !ground.corners.empty(), "it has no ground");
  rcContext context(false);
  rcConfig c = Measures(ground, walker);
  auto spaces = Spaces(context, ground, c);
  Held<rcContourSet> contours(rcAllocContourSet(), rcFreeContourSet);
  Held<rcPolyMesh> polygons(rcAllocPolyMesh(), rcFreePolyMesh);
  Held<rcPolyMeshDetail> detail(rcAllocPolyMeshDetail(), rcFreePolyMeshDetail);
  Check(rcBuildContours(&context, *spaces, c.maxSimplificationError, c.maxEdgeLen, *contours), "its outlines");
  Check(rcBuildPolyMesh(&context, *contours, c.maxVertsPerPoly, *polygons), "its polygons");
  Check(rcBuildPolyMeshDetail(&context, *polygons, *spaces, c.detailSampleDist, c.detailSampleMaxError, *detail),
      "its heights");
  for (int i = 0; i < polygons->npolys; ++i) polygons->flags[i] = 1;  // queries ignore polygons without a flag
  return Pack(walker, c, *polygons, *detail, ground.jumps);
}

// Fills a new object and stores it last, so a failed load leaves the previous mesh in place.
void NavMesh::Load(std::string data) {
  auto made = std::make_unique<NavMeshData>();
  // Uses Detour's allocator, because DT_TILE_FREE_DATA lets the mesh free the bytes itself. If
  // init fails, the mesh hasn't taken them over, so they are freed here.
  auto* bytes = static_cast<uint8_t*>(dtAlloc(data.size(), DT_ALLOC_PERM));
  std::memcpy(bytes, data.data(), data.size());
  if (data.size() < sizeof(dtMeshHeader) ||
      dtStatusFailed(made->mesh->init(bytes, int(data.size()), DT_TILE_FREE_DATA))) {
    dtFree(bytes);
    throw std::runtime_error("this is not a navigation mesh");
  }
  // The query keeps a pointer to the mesh, so both stay together in one NavMeshData. 4096 limits
  // the nodes that a search can use.
  if (dtStatusFailed(made->query->init(made->mesh.get(), 4096)))
    throw std::runtime_error("the navigation mesh is too large");
  data_ = std::move(made);
}
