#include "ui/items/quality.h"

void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality) {
  SetPhoto(ground, Format("quality_bg_{0}", {quality}));
  SetPhoto(frame, Format("quality_{0}", {quality}));
}
void ShowLook(WidgetOf<SImage> photo, WidgetOf<SImage> ground, WidgetOf<SImage> frame, const ItemLook& look) {
  SetPhoto(photo, look.photo);
  ShowQuality(ground, frame, std::max(0, look.color));
}
