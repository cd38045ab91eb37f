#pragma once
#include "platform/widgets/graphic.h"
#include "ui/widgets/widget_of.h"

// The material of a node's picture and text; none: the plain one. What is grey says so with SetGrey.
inline void SetMat(WidgetOf<Node> node, const Ref<Material>& material) {  // lasting
  if (!node) return;
  for (auto& component : node->Components())
    if (Ref<Graphic> graphic = component.As<Graphic>()) graphic->material = material;
}
