#pragma once  // To show an ally, or a style to fight in, by its picture alone: BeautyPanelCell
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct BeautyPanelCellManifest {
  WIDGET(SImage, beautyIcon);
  WIDGET(Rect, select);
};
class BeautyPanelCell : public CellOf<BeautyPanelCellManifest> {
 public:
  FIELD(Ref<SImage>, beautyIcon);
  FIELD(Ref<Node>, select);  // its name
  FIELD(Ref<Node>, equip);   // it is in use

  void Reset() override {
    LoopViewPoolCell::Reset();
    SetPhoto(ui.beautyIcon, "");
    SetActive(ui.select, false);
  }
};
