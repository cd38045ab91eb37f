#pragma once
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct AnnouncementItemCellManifest {
  WIDGET(Text, headLine);
  WIDGET(Image, img);  // marks the chosen notice; other lists show a picture here
};
// A row with a picture. Lists of guests and skills use it, too.
class AnnouncementItemCell : public CellOf<AnnouncementItemCellManifest> {};
