#pragma once
#include <vector>

#include "base/math.h"

// Lasting: points on a smooth curve through p1 and p2, with p0 and p3 as its neighbours.
class Catmullrom {
 public:
  // Fills `points` with so many from p1 on, p2 left out. `alpha` spaces the knots: 0.5 avoids loops.
  static void CalcCatmulRom(
      Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, int amountOfPoints, std::vector<Vec3>& points, float alpha = 0.5f);
  static float GetT(float t, Vec3 p0, Vec3 p1, float alpha);  // the knot after t
};
