#pragma once
#include <vector>

#include "base/math.h"

// Lasting: points on a smooth curve from p1 to p2. p0 and p3 are the neighbouring points.
class Catmullrom {
 public:
  // Fills `points` with `amountOfPoints` points, from p1 on and without p2. `alpha` spaces the knots: 0.5 avoids loops.
  static void CalcCatmulRom(
      Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, int amountOfPoints, std::vector<Vec3>& points, float alpha = 0.5f);
  static float GetT(float t, Vec3 p0, Vec3 p1, float alpha);  // the knot after `t`
};
