#pragma once  // To show a reward in a list cell whose sheet names the widgets: RewardCell
#include "core/config/parse_util.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panel.h"

struct RewardCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, num);
  WIDGET(Rect, star);
  WIDGET(Text, rank);
  WIDGET(Rect, effect);
};
class RewardCell : public CellOf<RewardCellManifest> {
 public:
  void Show(const ItemInfo& reward);
};
