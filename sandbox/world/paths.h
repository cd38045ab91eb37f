#pragma once  // To find a path around obstacles: place.paths.Find(from, to)
#include <string_view>
#include <vector>

#include "base/math.h"

namespace sandbox {

// Where one can walk in a place, in cells of half a metre: content/places/NAME.pbm, written by the tools for places.
// Without this file, everybody walks straight.
class Paths {
 public:
  static Paths Read(std::string_view bitmap);  // throws if it can't be read
  bool IsFree(Vec3 from, Vec3 to) const;      // true if a straight walk meets no obstacle
  // Returns the turns of the path, and its end. If `from` lies inside an obstacle, the path leaves it the shortest way.
  std::vector<Vec3> Find(Vec3 from, Vec3 to) const;

 private:
  bool IsOpen(int cell) const { return open_[size_t(cell)]; }
  int CellOf(Vec3 at) const;
  Vec3 MiddleOf(int cell, float height) const;
  int NearestOpen(int cell) const;

  int side_ = 0;  // cells in a row
  std::vector<bool> open_;
};

}  // namespace sandbox
