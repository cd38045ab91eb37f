#include "entity/movement/wire_point.h"

#include "entity/base/base_entity.h"

void Relocate(BaseEntity& entity, QuickVarList& data) {
  enum RelocateFlags { Position = 1, Orient = 2 };
  const int flags = data.ReadNextUInt8();
  if (flags & Position) {
    const float x = data.ReadNextFloat(), y = data.ReadNextFloat(), z = data.ReadNextFloat();
    entity.SetPosition(EntityMovementController::SnapTerrain({x, y, z}, 1));
  }
  if (flags & Orient) entity.SetOrient(data.ReadNextFloat(), true);
}
