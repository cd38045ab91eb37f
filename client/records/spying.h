#pragma once  // To know to whom a spy's errand leads now: SpyTargets, of the scene
#include "records/rows.h"

struct SpyTargets : RecordOf<SpyTargets> {
  int64_t object = 0;
  RECORD("scene_object_rec", object);
};
