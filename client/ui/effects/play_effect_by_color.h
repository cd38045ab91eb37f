#pragma once
#include "platform/scene/node.h"

namespace TransformUtil {
// Shows the glow of an item's quality, 3 to 5, in front of `node`. Any other `color` removes it.
void PlayEffectByColor(const Ref<Node>& node, int color);
}
