#pragma once
#include <array>
#include <optional>
#include <span>

#include "platform/nav/nav_mesh.h"
#include "platform/scene/scene.h"

// A path along the navigation mesh. Reuse it, because then a search allocates no memory.
struct NavPath {
  // Partial: it ends as near to the target as possible.
  enum class Status { Complete, Partial, Invalid } status = Status::Invalid;
  int count = 0;
  std::array<Vec3, 200> points;  // the start, the turns and the end
  std::span<const Vec3> Corners() const { return {points.data(), size_t(count)}; }
};

// Queries to the navigation mesh of the current level. Without a mesh, they find nothing.
class Navigation {
 public:
  static bool FindPath(Vec3 from, Vec3 to, NavPath& path);  // false if the result is Invalid
  static std::optional<Vec3> Nearest(Vec3 point, float distance);
  static std::optional<Vec3> Move(Vec3 from, Vec3 offset);  // as far as the mesh allows, sliding along its edges
  static bool IsFree(Vec3 from, Vec3 to);  // true if a straight walk is possible; `to` may lie on an edge
  // Returns the step for a character that is steered into a wall: along the wall or around its near end, up to a
  // metre.
  static Vec3 Along(Vec3 from, Vec3 way);

  struct Triangles {
    std::vector<Vec3> points;
    std::vector<int> corners;
  };
  static Triangles Triangulate();
  static void Use(Ref<NavMesh> mesh);  // none: removes the mesh
};

// Activates the navigation mesh of a level while its node is shown.
class NavMeshSource : public Component {
  FIELD(Ref<NavMesh>, mesh);
  void OnEnable() override { Navigation::Use(mesh); }
  void OnDisable() override { Navigation::Use(nullptr); }
};

// Keeps its node on the navigation mesh. Code moves it; it never turns the node.
class NavAgent : public Component {
 public:
  bool Move(Vec3 offset);  // along the mesh; false if it is too far away from the mesh
  bool Warp(Vec3 point);   // to the mesh near `point`; false if there is none within 5 m
};
