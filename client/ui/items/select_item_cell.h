#pragma once
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct CompoundWingSelectItemCellManifest {
  WIDGET(Text, m_name_text);
  WIDGET(SImage, m_photo_image);
  WIDGET(SImage, m_frame_image);
  WIDGET(SImage, m_bg_image);
  WIDGETS(Rect, stars);
  WIDGET(Text, m_value_text);
  WIDGET(Text, rankText);
};
// An item that the player can choose as a material for crafting or upgrading.
class CompoundWingSelectItemCell : public CellOf<CompoundWingSelectItemCellManifest> {
 public:
  void Reset() override {
    CellOf::Reset();
    for (auto& star : ui.stars) SetActive(star, false);
  }
};
