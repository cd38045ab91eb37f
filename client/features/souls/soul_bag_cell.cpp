/*
 * Draws a soul, a stack of powder or an empty slot into one cell.
 */
#include "features/souls/soul_bag_cell.h"

#include "tables/named.h"
#include "ui/items/quality.h"

REGISTER(SoulBagCell);

void SoulBagCell::Show(const Ref<NetObject>& soul) {
  const auto row = SoulRow(soul);
  const bool isPowder = row && row->Type == Named::Powder;
  const int amount = isPowder ? soul->Get(prop::Amount) : 0;
  FillSlot({ui.icon, ui.bg, ui.frame}, row ? row->ID : 0);
  // Has to follow FillSlot, which gets ID 0 for an empty slot, so that this picture is the last
  // one set.
  if (!row) SetPhoto(ui.icon, "General_002");
  SetActive(ui.lockt, false);
  SetActive(ui.m_level, row && !isPowder);
  SetActive(ui.m_count, amount > 1);
  if (row) SetText(ui.m_level, Format("Lv.{0}", {soul->Get(prop::Level)}));
  SetText(ui.m_count, amount);
}
