/*
 * Carries out a message that puts an entity somewhere or turns it without a walk.
 */
#include "entity/movement/wire_point.h"

#include "entity/base/base_entity.h"
#include "records/moving.h"

void Relocate(BaseEntity& entity, const SomebodyIsPut& put) {
  const bool hasPlace = put.what & SomebodyIsPut::Place, hasOrient = put.what & SomebodyIsPut::Orient;
  const std::vector<float>& values = put.values;
  // Place takes three values and Orient one after them. A shorter list changes nothing.
  if (values.size() < size_t(3 * hasPlace + hasOrient)) return;
  if (hasPlace) entity.SetPosition(EntityMovementController::SnapTerrain({values[0], values[1], values[2]}, 1));
  if (hasOrient) entity.SetOrient(values[hasPlace ? 3 : 0], true);
}
