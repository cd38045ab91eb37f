#pragma once
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct AnnouncementItemCellManifest {
  WIDGET(Text, headLine);
  WIDGET(Image, img);  // marks the chosen notice; elsewhere a picture
};
// A line with a picture, also in lists of guests and skills.
class AnnouncementItemCell : public CellOf<AnnouncementItemCellManifest> {};
