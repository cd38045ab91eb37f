#pragma once
#include "core/config/loader_of.h"

struct ModelHeight {
  NAMES(std::string, ModelName, "figure");
  FIELD(float, Height);  // metres above its origin, where a name floats
};
using ModelHeightLoader = LoaderOf<ModelHeight, "model_height", &ModelHeight::ModelName>;
