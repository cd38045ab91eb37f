#pragma once
#include <array>
#include <optional>
#include <span>

#include "platform/nav/nav_mesh.h"
#include "platform/scene/scene.h"

// A path along the mesh, to be used again and again: finding one allocates nothing.
struct NavPath {
  enum class Status { Complete, Partial, Invalid } status = Status::Invalid;  // Partial: as near as one can get
  int count = 0;
  std::array<Vec3, 200> points;  // the start, the turns, the end
  std::span<const Vec3> Corners() const { return {points.data(), size_t(count)}; }
};

// Questions to the navigation mesh of the level that is loaded. Without one, nothing is found.
class Navigation {
 public:
  static bool FindPath(Vec3 from, Vec3 to, NavPath& path);  // false when Invalid
  static std::optional<Vec3> Nearest(Vec3 point, float distance);
  static std::optional<Vec3> Move(Vec3 from, Vec3 offset);  // as far as the mesh allows, sliding along its edges
  static bool IsFree(Vec3 from, Vec3 to);  // a straight walk; it may end at an edge
  // how who is steered into a wall gets on: along it, or round its near end. A metre, or less
  static Vec3 Along(Vec3 from, Vec3 way);

  struct Triangles {
    std::vector<Vec3> points;
    std::vector<int> corners;
  };
  static Triangles Triangulate();
  static void Use(Ref<NavMesh> mesh);  // none: there is none
};

// Puts the navigation mesh of a level in place while its node is shown.
class NavMeshSource : public Component {
  FIELD(Ref<NavMesh>, mesh);
  void OnEnable() override { Navigation::Use(mesh); }
  void OnDisable() override { Navigation::Use(nullptr); }
};

// A walker bound to the mesh. It turns nobody: code moves it, and its node follows.
class NavAgent : public Component {
 public:
  bool Move(Vec3 offset);   // along the mesh; false when it is too far beside it
  bool Warp(Vec3 point);    // onto the mesh near that point; false when there is none within 5 m
};
