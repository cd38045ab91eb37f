#pragma once
#include "base/math.h"
#include "base/point.h"

class BaseEntity;
struct SomebodyIsPut;

// A point of a movement message. Without a height it is as high as the entity stands.
inline Vec3 WirePoint(const MivoPoint& point, float height) {
  return {point.x.value_or(0), point.y.value_or(height), point.z.value_or(0)};
}

// Puts an entity somewhere at once: to a place, a facing, or both.
void Relocate(BaseEntity& entity, const SomebodyIsPut& put);
