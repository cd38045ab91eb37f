/*
 * Maps a quality to its glow effect on a node.
 */
#include "ui/effects/play_effect_by_color.h"

#include "ui/effects/ui_effect.h"

void TransformUtil::PlayEffectByColor(const Ref<Node>& node, int color) {
  if (!node) return;
  if (color < 3 || color > 5) return UIEffectBehaviour::Clear(node);
  // Quality 3 plays 8000103 and quality 5 plays 8000105; repeated calls don't restart it.
  UIEffectBehaviour::Get(node, 8000100 + color, SortTypeEnum::FRONT)->Play(false);
}
