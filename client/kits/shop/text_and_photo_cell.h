#pragma once  // To list categories, each with a picture and its name: ExchangesTextAndPhotoCell
#include "platform/text/text.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/pictures/simage.h"

struct ExchangesTextAndPhotoCellManifest {
  WIDGET(SImage, photo);
  WIDGET(Rect, effect);
  WIDGET(Text, name);
};
class ExchangesTextAndPhotoCell : public CellOf<ExchangesTextAndPhotoCellManifest> {};
