/*
 * Declares the list cell for a soul and its widgets; Show fills it and also accepts a null soul.
 */
#pragma once
#include "features/souls/worn_souls.h"
#include "ui/panel.h"

struct SoulBagCellManifest {
  WIDGET(SImage, bg);
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(Rect, star);
  WIDGET(Rect, lockt);
  WIDGET(Text, m_level);
  WIDGET(Text, m_count);
};
class SoulBagCell : public CellOf<SoulBagCellManifest> {
 public:
  void Show(const Ref<NetObject>& soul);  // none: an empty slot
};
