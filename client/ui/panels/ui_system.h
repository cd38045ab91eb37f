#pragma once
#include "platform/widgets/canvas.h"

// The root of the interface, "_UISystem": a canvas that holds all panels, and the camera that draws it
// over the world. It outlives every scene.
struct UISystem {
  Ref<Canvas> canvas;  // on a node tagged "GuiCanvas"
  Ref<Camera> camera;  // "GuiCamera"

  static UISystem Get();  // the one in the scene, else a new one
};
