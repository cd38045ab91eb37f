#include "features/souls/soul_bag_cell.h"

#include "tables/named.h"

REGISTER(SoulBagCell);

void SoulBagCell::Show(const Ref<NetObject>& soul) {
  const auto row = SoulRow(soul);
  const std::string quality = row ? std::to_string(std::max(1, row->Color)) : "";
  const bool isPowder = row && row->Type == Named::Powder;
  const int amount = isPowder ? soul->Get(prop::Amount) : 0;
  SetPhoto(ui.frame, row ? "quality_" + quality : "quality_frame");
  SetPhoto(ui.bg, row ? "quality_bg_" + quality : "quality_bg");
  SetPhoto(ui.icon, row ? row->Photo : "General_002");
  SetActive(ui.lockt, false);
  SetActive(ui.m_level, row && !isPowder);
  SetActive(ui.m_count, amount > 1);
  if (row) SetText(ui.m_level, Format("Lv.{0}", {soul->Get(prop::Level)}));
  SetText(ui.m_count, amount);
}
