/*
 * Samples a Catmull-Rom curve by repeated linear interpolation: GetT spaces the knots by distance,
 * and Between blends neighbouring points in three rounds.
 */
#include "core/helpers/catmullrom.h"

#include <cmath>

float Catmullrom::GetT(float t, Vec3 p0, Vec3 p1, float alpha) { return t + std::pow(glm::length(p1 - p0), alpha); }

// Interpolates between `a` at time `ta` and `b` at time `tb`. Returns `b` if the times are equal.
static Vec3 Between(Vec3 a, float ta, Vec3 b, float tb, float t) {
  return tb > ta ? a * ((tb - t) / (tb - ta)) + b * ((t - ta) / (tb - ta)) : b;
}

void Catmullrom::CalcCatmulRom(
    Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, int amountOfPoints, std::vector<Vec3>& points, float alpha) {
  points.clear();
  const float t0 = 0, t1 = GetT(t0, p0, p1, alpha), t2 = GetT(t1, p1, p2, alpha), t3 = GetT(t2, p2, p3, alpha);
  // With a positive `alpha`, equal p1 and p2 give equal knots, and `points` stays empty.
  if (t2 <= t1) return;
  for (int i = 0; i < amountOfPoints; ++i) {
    // With 4 points, t lies 0, 1/4, 1/2 and 3/4 of the way from t1 to t2.
    const float t = t1 + (t2 - t1) * float(i) / float(amountOfPoints);
    const Vec3 a1 = Between(p0, t0, p1, t1, t), a2 = Between(p1, t1, p2, t2, t), a3 = Between(p2, t2, p3, t3, t);
    points.push_back(Between(Between(a1, t0, a2, t2, t), t1, Between(a2, t1, a3, t3, t), t2, t));
  }
}
