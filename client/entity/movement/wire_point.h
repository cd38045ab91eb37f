#pragma once
#include "base/math.h"
#include "base/point.h"

class BaseEntity;
struct SomebodyIsPut;

// Converts a point of a movement message. If it has no height, uses `height`.
inline Vec3 WirePoint(const MivoPoint& point, float height) {
  return {point.x.value_or(0), point.y.value_or(height), point.z.value_or(0)};
}

// Moves or turns an entity at once, as the message says.
void Relocate(BaseEntity& entity, const SomebodyIsPut& put);
