#pragma once  // To lead somebody round what stands in the way: place.paths.Find(from, to)
#include <string_view>
#include <vector>

#include "base/math.h"

namespace sandbox {

// Where one can walk in a place, by half metres: content/places/NAME.pbm, which the places' own tools write. Without
// one, everybody goes straight.
class Paths {
 public:
  static Paths Read(std::string_view bitmap);  // throws for one that cannot be read
  bool IsFree(Vec3 from, Vec3 to) const;      // for who goes straight there
  // The turns on the way, the end included. Whoever stands where nobody can walk gets out on the shortest way.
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
