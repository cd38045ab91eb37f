#include "ui/items/quality.h"

void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality) {
  SetPhoto(ground, Format("quality_bg_{0}", {quality}));
  SetPhoto(frame, Format("quality_{0}", {quality}));
}
