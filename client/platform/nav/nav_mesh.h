#pragma once
#include <memory>
#include <vector>

#include "base/math.h"
#include "platform/assets/asset.h"

// What can be walked on: triangles, and blocks that stand in the way.
struct WalkGround {
  std::vector<Vec3> points;
  std::vector<int> corners;  // three a triangle
  struct Block {             // an upright box: its four corners on the ground, in order
    Vec3 corners[4];
    float low, high;
  };
  std::vector<Block> blocks;
  std::vector<std::pair<Vec3, Vec3>> jumps;  // both ways
  struct Gate {
    Vec3 at;
    float radius;
  };
  std::vector<Gate> gates;  // that carry off whoever comes near: ways that lead elsewhere go round them
};

struct WalkerSize {
  float radius = 0.4f, height = 1.9f, step = 0.5f, slope = 45;
  float cell = 0.2f;  // smaller is more exact and slower to build
};

// The navigation mesh of a level: where walkers can go. A bundle holds it ready to use.
class NavMesh : public Asset {
 public:
  NavMesh();
  ~NavMesh() override;
  // what Load reads; throws when nothing can be walked on
  static std::string Build(const WalkGround& ground, const WalkerSize& walker = {});
  void Load(std::string_view data) override;

 private:
  friend class Navigation;
  std::unique_ptr<struct NavMeshData> data_;
};
