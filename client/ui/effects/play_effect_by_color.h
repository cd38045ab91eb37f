#pragma once
#include "platform/scene/node.h"

namespace TransformUtil {
// The glow of a thing's quality, 3 to 5, in front of its node; any other takes it away.
void PlayEffectByColor(const Ref<Node>& node, int color);
}
