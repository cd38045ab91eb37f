#pragma once  // To show an ally or a fighting style by its picture: BeautyPanelCell
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct BeautyPanelCellManifest {
  WIDGET(SImage, beautyIcon);
  WIDGET(Rect, select);
};
class BeautyPanelCell : public CellOf<BeautyPanelCellManifest> {
 public:
  FIELD(Ref<SImage>, beautyIcon);
  FIELD(Ref<Node>, select);  // marks the chosen one
  FIELD(Ref<Node>, equip);   // marks the one in use

  void Reset() override {
    LoopViewPoolCell::Reset();
    SetPhoto(ui.beautyIcon, "");
    SetActive(ui.select, false);
  }
};
