#pragma once  // To list pets, allies or wings: DevelopMainItemCell, the part companion_row
#include "kits/companions/companion.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct DevelopMainItemCellManifest {
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, nameText);
  WIDGET(Text, text, "text");  // how long it stays
  WIDGET(Rect, lockTran);
  WIDGET(Rect, battle);    // marks the one that is with the player now
};
class DevelopMainItemCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<Text>, level);
  const DevelopMainItemCellManifest& cellmanifest() const { return ui_; }
  void Init() override { ReadManifest(ui_); }
  void Reset() override;
  void Show(const Companion& whom, bool isActive, bool isChosen);
  void ShowRank(const Companion& whom);  // also uses the colour of its quality

 private:
  DevelopMainItemCellManifest ui_;
};
