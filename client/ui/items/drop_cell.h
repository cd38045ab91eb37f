#pragma once  // To show in a list what something leaves behind: the cell BossHomeDropCell, SetDropItem
#include "platform/text/text.h"
#include "things/things.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/shortcuts.h"

struct BossHomeDropCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, starGo);  // "star1" to "star5"
  WIDGET(Text, count);
  WIDGET(Text, rankLevel);
  WIDGET(Rect, effect);
};

// One thing of such a list; a tap tells about it.
//
//   WIDGET(LoopHorizontalScrollView, dropView, BossHomeDropCell);
//   void ShowDrop(Ref<LoopViewPoolCell> cell, int index) { SetDropItem(cell, drops[index]); }
class BossHomeDropCell : public CellOf<BossHomeDropCellManifest> {
 public:
  int item_id = 0;
  void SetItemID(int item) { item_id = item; }
  void SetItemValue(const std::string& count) { SetText(ui.count, count); }
  void Reset() override;

 private:
  HANDLER(ClickIcon);
  void Init() override;
  void ClickIcon();
};

// By its number; below 1 it is a currency, and one that no table has leaves the cell as it is.
void SetDropItem(const Ref<LoopViewPoolCell>& cell, int item);
// The same anew, whatever the cell has shown; empty without a picture.
void SetDropAnew(const Ref<LoopViewPoolCell>& cell, const ItemLook& look);
void ShowDrop(WidgetOf<Node> slot, int thing);  // in a slot
