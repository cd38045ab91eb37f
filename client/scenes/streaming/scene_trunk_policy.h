#pragma once
#include <vector>

#include "base/math.h"
#include "base/object.h"

class SceneTrunkMgr;

// Decides which cells are needed besides the one with the player. Positions are in metres from the lower left corner of
// that cell.
class ISceneTrunkPolicy : public Object {
 public:
  void Setup(SceneTrunkMgr* manager) { sceneTrunkMgr_ = manager; }
  virtual void CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const = 0;
  virtual bool CanUnloadInsignificant(Vec3 inside) const = 0;  // true if the player is far enough from the borders

 protected:
  SceneTrunkMgr* sceneTrunkMgr_ = nullptr;
};

// All neighbours, and one more cell near a border.
class SceneTrunkNinePolicy : public ISceneTrunkPolicy {
 public:
  float preloadThreshold = 20, unloadThreshold = 40;
  void CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const override;
  bool CanUnloadInsignificant(Vec3 inside) const override;
};

// The three nearest cells.
class SceneTrunkFourPolicy : public ISceneTrunkPolicy {
 public:
  float preloadThreshold = 10;
  void CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const override;
  bool CanUnloadInsignificant(Vec3 inside) const override;
};
