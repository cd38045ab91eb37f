#pragma once
#include <vector>

#include "base/math.h"
#include "base/object.h"

class SceneTrunkMgr;

// Which cells of the ground are wanted besides the one that the player is in. Positions are metres from
// that cell's lower left corner.
class ISceneTrunkPolicy : public Object {
 public:
  void Setup(SceneTrunkMgr* manager) { sceneTrunkMgr = manager; }
  virtual void CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const = 0;
  virtual bool CanUnloadInsignificant(Vec3 inside) const = 0;  // far enough from the borders

 protected:
  SceneTrunkMgr* sceneTrunkMgr = nullptr;
};

// All around, and one farther on near a border.
class SceneTrunkNinePolicy : public ISceneTrunkPolicy {
 public:
  float preloadThreshold = 20, unloadThreshold = 40;
  void CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const override;
  bool CanUnloadInsignificant(Vec3 inside) const override;
};

// The three nearest.
class SceneTrunkFourPolicy : public ISceneTrunkPolicy {
 public:
  float preloadThreshold = 10;
  void CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const override;
  bool CanUnloadInsignificant(Vec3 inside) const override;
};
