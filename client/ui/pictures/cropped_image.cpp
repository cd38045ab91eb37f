#include "platform/widgets/image.h"

// A picture that fills its room without distortion. Whatever is too large is cut off, the same on both sides.
class CroppedImage : public Image {
  void Build(GraphicMesh& mesh) override {
    Ref<Sprite> shown = Shown();
    Ref<Texture> texture = shown ? shown->texture : nullptr;
    const Box2 room = node->GetRect()->Area();
    if (!texture || texture->width <= 0 || texture->height <= 0 || room.width <= 0 || room.height <= 0)
      return Image::Build(mesh);
    const Box2& all = shown->area;
    const float scale = std::max(room.width / all.width, room.height / all.height);
    const Vec2 size = Vec2(room.width, room.height) / scale, pixels(texture->width, texture->height);
    const Vec2 from = (Vec2(all.x, all.y) + (Vec2(all.width, all.height) - size) / 2.0f) / pixels;
    mesh.Use(texture);
    mesh.AddQuad(room, {from.x, from.y, size.x / pixels.x, size.y / pixels.y}, color);
  }
};
REGISTER(CroppedImage);
