#pragma once
#include "platform/widgets/graphic.h"
#include "ui/widgets/widget_of.h"

// Sets the material of a node's picture and text; none is the default. To make a widget grey, use SetGrey.
inline void SetMat(WidgetOf<Node> node, const Ref<Material>& material) {  // lasting
  if (!node) return;
  for (auto& component : node->Components())
    if (Ref<Graphic> graphic = component.As<Graphic>()) graphic->material = material;
}
