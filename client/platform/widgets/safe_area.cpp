/*
 * Stretches the node over its parent and moves the edges inwards by the blocked pixels, which all
 * instances share, converted to canvas units.
 */
#include "platform/widgets/safe_area.h"

#include "platform/widgets/canvas.h"

REGISTER(SafeArea);

static Vec4 pixels{0};
void SafeArea::Set(Vec4 insets) { pixels = insets; }
Vec4 SafeArea::Insets() { return pixels; }

void SafeArea::Fit() {
  Ref<Canvas> canvas = Canvas::Of(*node);
  if (!canvas || !node->GetRect()) return;
  Vec4 units = pixels / canvas->PixelsPerUnit();
  node->GetRect()->SetAnchors({0, 0}, {1, 1});
  // Right and top are negated to point inwards: 60 pixels at the top with 2 pixels per unit give
  // -30.
  node->GetRect()->SetOffsets({units.x, units.y}, {-units.z, -units.w});
}
