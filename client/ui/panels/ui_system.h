#pragma once
#include "platform/widgets/canvas.h"

// The root of the UI, "_UISystem": a canvas that holds all panels, and the camera that draws it over the world. It
// stays when scenes change.
struct UISystem {
  Ref<Canvas> canvas;  // on a node with the tag "GuiCanvas"
  Ref<Camera> camera;  // on the node "GuiCamera"

  static UISystem Get();  // returns the one in the scene, or creates it
};
