#pragma once
#include "core/config/loader_of.h"

struct ModelHeight {
  NAMES(std::string, ModelName, "figure");
  FIELD(float, Height);  // metres from the origin of the model to the name above it
};
using ModelHeightLoader = LoaderOf<ModelHeight, "model_height", &ModelHeight::ModelName>;
