/*
 * Computes the current picture from the elapsed time and shows it by setting the scale and offset
 * of the texture, starting again whenever the component is enabled.
 */
#include "effects/texture_sheet_animation.h"

REGISTER(MaterialObject);
REGISTER(TextureSheetAnimation);

Color MaterialObject::GetColor(ValueName name) const {
  const Vec4 value = GetVector(name);
  return {value.x, value.y, value.z, value.w};
}

void TextureSheetAnimation::OnCreate() { material_ = node->GetOrAdd<MaterialObject>(); }

void TextureSheetAnimation::OnEnable() {
  isPlaying_ = true;
  waits_ = delay > 0;
  frame_ = played_ = 0;
  elapsed_ = 0;
  RefreshMaterial();
}

void TextureSheetAnimation::OnUpdate() {
  if (!isPlaying_) return;
  elapsed_ += FrameClock::FrameTime();
  if (waits_) {
    if (elapsed_ < delay) return;
    // Time beyond the delay counts for the first picture.
    elapsed_ -= delay;
    waits_ = false;
  }
  const int count = std::max(1, frameCount < 1 ? xTiles * yTiles : frameCount);
  const float each = 1 / std::max(frameRate, 0.001f);
  // Time runs from the first cycle, minus finished cycles. With 4 pictures at 10 per second, 0.95
  // s gives 9: two cycles are done and picture 1 shows. After the last cycle the last picture
  // stays.
  int frame = int((elapsed_ - each * float(count * played_)) / each);
  if (frame >= count) {
    played_ += frame / count;
    isPlaying_ = cycles < 0 || played_ < cycles;
    frame = isPlaying_ ? frame % count : count - 1;
  }
  if (std::exchange(frame_, frame) != frame) RefreshMaterial();
}

void TextureSheetAnimation::RefreshMaterial() {
  const int across = std::max(xTiles, 1), down = std::max(yTiles, 1);
  const Vec2 tile{1.0f / float(across), 1.0f / float(down)};
  const int column = frame_ % across, row = frame_ / across;
  // Texture rows count from below, so the row is reversed: in 4 by 2 tiles, picture 0 has the
  // offset (0, 0.5) and picture 5 has (0.25, 0).
  material_->SetVector(texturePropName + "_ST", {tile, float(column) * tile.x, float(down - 1 - row) * tile.y});
}
