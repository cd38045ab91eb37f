#pragma once  // To list the drops of a monster or boss: the cell BossHomeDropCell, SetDropItem
#include "platform/text/text.h"
#include "things/things.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/shortcuts.h"

struct BossHomeDropCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, starGo);  // holds "star1" to "star5"
  WIDGET(Text, count);
  WIDGET(Text, rankLevel);
  WIDGET(Rect, effect);
};

// An item in such a list. A tap opens its tips.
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

// `item` is the item's ID, or a currency if it is below 1. An unknown ID leaves the cell as it is.
void SetDropItem(const Ref<LoopViewPoolCell>& cell, int item);
// Shows `look` in a cell that may have shown another item. Without a picture the cell is empty.
void SetDropAnew(const Ref<LoopViewPoolCell>& cell, const ItemLook& look);
void ShowDrop(WidgetOf<Node> slot, int thing);  // shows it in a slot
