/*
 * Fills the cell's widgets from a single look, and plays the effect for its colour where there is
 * one.
 */
#include "ui/items/reward_cell.h"

#include "ui/effects/play_effect_by_color.h"
#include "ui/items/quality.h"
#include "ui/items/reward_slot.h"

void RewardCell::Show(const ItemInfo& reward) {
  const ItemLook look = FindLook(reward.configid);
  FillSlot({ui.icon, ui.bg, ui.frame, ui.num, {}, ui.star}, look, AmountOf(reward));
  // Left out of FillSlot above, because here the item's id goes along.
  SetEquipRankNum(ui.rank, look.rank, reward.configid);
  if (ui.effect) TransformUtil::PlayEffectByColor(ui.effect->node, look.color);
}
