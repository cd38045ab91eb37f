#pragma once
#include <memory>
#include <vector>

#include "base/math.h"
#include "platform/assets/asset.h"

// The ground of a level: walkable triangles, and blocks that are in the way.
struct WalkGround {
  std::vector<Vec3> points;
  std::vector<int> corners;  // three per triangle
  struct Block {             // an upright box: its four base corners, in order
    Vec3 corners[4];
    float low, high;
  };
  std::vector<Block> blocks;
  std::vector<std::pair<Vec3, Vec3>> jumps;  // connections that walkers can use in both directions
  struct Gate {
    Vec3 at;
    float radius;
  };
  std::vector<Gate> gates;  // they teleport anyone who comes near, so paths to other places avoid them
};

struct WalkerSize {
  float radius = 0.4f, height = 1.9f, step = 0.5f, slope = 45;
  float cell = 0.2f;  // smaller is more precise but slower to build
};

// The navigation mesh of a level: where characters can walk. Bundles store it ready to use.
class NavMesh : public Asset {
 public:
  NavMesh();
  ~NavMesh() override;
  // Returns the data for Load. Throws if there is no walkable ground.
  static std::string Build(const WalkGround& ground, const WalkerSize& walker = {});
  void Load(std::string data) override;

 private:
  friend class Navigation;
  std::unique_ptr<struct NavMeshData> data_;
};
