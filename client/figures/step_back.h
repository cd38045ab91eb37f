#pragma once
#include "platform/draw/camera.h"

// The camera of a figure's picture steps back as soon as wings or a weapon reach beyond what the widget shows, but for
// no blow. Somebody whose feet are outside from the start is meant as a portrait, and stays as he is.
class StepBack {
 public:
  // Every frame, with the figure as it stands now. `part`: how much of the picture is seen, around its middle.
  void Look(Camera& camera, const Node& figure, Vec2 part = Vec2(1));

 private:
  enum class Kind { Unknown, Whole, Portrait } kind_ = Kind::Unknown;
  int frame_ = 0;
  float missing_ = 1;  // how many times as much has to be seen
};
