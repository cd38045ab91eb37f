/*
 * Turns sprites and textures into quads of a mesh, and answers how large a picture wants to be and
 * whether a point hits it. Image::Build works out the drawn area, notes its opaque part and hands
 * each quad to a Brush, which clips it if the fill is partial. Strip maps between rectangle and
 * sprite along one axis. Build, SolidPart and Meets share it and DrawnArea, so a change to either
 * moves the drawing, the opaque part and the hits together. RawImage needs none of this and adds a
 * single quad.
 */
#include "platform/widgets/image.h"

#include "platform/draw/mesh.h"
#include "platform/widgets/polygon.h"

REGISTER(Image);
REGISTER(RawImage);
REGISTER(TouchArea);

namespace {
// The places of the two cuts along one axis, in the rectangle and in the sprite. Both start at 0.
struct Strip {
  float places[4], pixels[4];

  // A length of 200 for 60 pixels with cuts of 20 gives places 0, 20, 180, 200 and pixels 0, 20,
  // 40, 60. At a length of 30 the frame shrinks by 0.75, to places 0, 15, 15, 30.
  Strip(float length, float pixelLength, float cutLow, float cutHigh) {
    // Shrinks the frame if the rectangle is too small.
    float room = cutLow + cutHigh > length ? length / (cutLow + cutHigh) : 1;
    float high = length - cutHigh * room;
    float values[] = {0, cutLow * room, high, length}, inSprite[] = {0, cutLow, pixelLength - cutHigh, pixelLength};
    std::ranges::copy(values, places);
    std::ranges::copy(inSprite, pixels);
  }
  float PixelAt(float place) const {
    int i = place < places[1] ? 0 : place < places[2] ? 1 : 2;
    // A section can be empty, as when a cut is 0, so the span is checked before dividing by it.
    float span = places[i + 1] - places[i];
    return pixels[i] + (span > 0 ? (place - places[i]) / span : 0) * (pixels[i + 1] - pixels[i]);
  }
  float PlaceOf(float pixel) const {
    int i = pixel < pixels[1] ? 0 : pixel < pixels[2] ? 1 : 2;
    float span = pixels[i + 1] - pixels[i];
    return places[i] + (span > 0 ? (pixel - pixels[i]) / span : 0) * (places[i + 1] - places[i]);
  }
};

// Adds quads, cut to the visible part of a fill.
class Brush {
 public:
  // `area` is the whole picture, not one quad, so tiles and frame parts are all cut along the same
  // lines.
  Brush(GraphicMesh& mesh, const Image& image, const Box2& area) : mesh_(mesh), image_(image), color_(image.color) {
    float amount = glm::clamp(float(image.fillAmount), 0.0f, 1.0f);
    if (image.fill == ImageFill::All || amount >= 1) return;
    // Kept apart from `sectors_`, because a radial fill of 0 has no sectors and must draw nothing,
    // not the whole quad.
    cuts_ = true;
    if (image.fill == ImageFill::Radial) {
      CutSectors(area, amount);
      return;
    }
    bool across = image.fill == ImageFill::Horizontal;
    float low = across ? area.x : area.y, length = across ? area.width : area.height;
    float sign = image.fillReversed ? 1 : -1;
    float at = image.fillReversed ? low + length * (1 - amount) : low + length * amount;
    // A side (a, b, c) keeps the points where a * x + b * y + c is positive. From 10 with length
    // 100 and amount 0.3 it is (-1, 0, 40), so x stays below 40; reversed it is (1, 0, -80).
    sectors_ = {{Vec3(across ? sign : 0, across ? 0 : sign, -sign * at)}};
  }

  void Add(const Box2& area, const Box2& picture) {
    if (area.width <= 0 || area.height <= 0) return;
    if (!cuts_) return mesh_.AddQuad(area, picture, color_);
    Vec4 color = UnpackColor(PackColor(color_));
    // Each sector starts again from the full quad: its own sides must all hold, while the sectors
    // add up.
    for (auto& sides : sectors_) {
      Polygon shape{{{area.x, area.y, 0}, {picture.x, picture.y}, color},
          {{area.x, area.Top(), 0}, {picture.x, picture.Top()}, color},
          {{area.Right(), area.Top(), 0}, {picture.Right(), picture.Top()}, color},
          {{area.Right(), area.y, 0}, {picture.Right(), picture.y}, color}};
      for (Vec3 side : sides) Cut(shape, side);
      int first = int(mesh_.corners.size());
      for (auto& point : shape) mesh_.AddCorner(Vec2(point.at), point.uv, color_);
      // A rectangle cut by straight lines stays convex, so a fan from its first corner covers it.
      // Fewer than three corners give no triangle.
      for (int i = 2; i < int(shape.size()); ++i) mesh_.AddTriangle(first, first + i - 1, first + i);
    }
  }

 private:
  // Cuts a radial fill into pieces of up to a quarter, each between two lines through the middle.
  void CutSectors(const Box2& area, float amount) {
    Vec2 middle(area.x + area.width / 2, area.y + area.height / 2);
    float direction = image_.fillReversed ? -1 : 1;
    // An amount of 0.6 gives pieces of 0 to 90, 90 to 180 and 180 to 216 degrees. Two half-planes
    // can't enclose more than half a turn, so one piece wouldn't do for larger fills.
    for (float done = 0; done < amount; done += 0.25f) {
      float from = image_.fillStart + direction * done * 360;
      float to = image_.fillStart + direction * std::min(amount, done + 0.25f) * 360;
      // The sides below expect the piece to run clockwise from `from` to `to`.
      if (direction < 0) std::swap(from, to);
      sectors_.push_back({Side(middle, from, 1), Side(middle, to, -1)});
    }
  }
  static Vec3 Side(Vec2 middle, float degrees, float sign) {  // the half-plane clockwise of a ray, or the other one
    float turn = glm::radians(degrees);
    // At 0 degrees this is (1, 0), the half to the right of an upward ray; at 90 degrees it is (0,
    // -1), the half below a ray to the right.
    Vec2 across = Vec2(std::cos(turn), -std::sin(turn)) * sign;
    return {across.x, across.y, -glm::dot(across, middle)};
  }

  GraphicMesh& mesh_;
  const Image& image_;
  Color color_;
  bool cuts_ = false;
  std::vector<std::vector<Vec3>> sectors_;
};

// Compared with the ratio of the areas, so cut tiles at the edges can add some quads: 95 by 95
// with tiles of 10 by 10 counts as 90.25 but draws 100.
constexpr int kMostTiles = 4096;
}  // namespace

// A framed sprite asks just for its borders, since its middle can shrink to nothing.
Vec2 Image::PreferredSize() {
  Ref<Sprite> shown = Shown();
  if (!shown) return {0, 0};
  bool framed = kind == ImageKind::Framed && shown->cuts != Vec4(0);
  return framed ? Vec2(shown->cuts.x + shown->cuts.z, shown->cuts.y + shown->cuts.w) : shown->Size();
}

Box2 Image::DrawnArea() const {
  Box2 area = node->GetRect()->Area();
  Ref<Sprite> shown = Shown();
  if (!keepAspect || !shown || shown->area.width <= 0 || shown->area.height <= 0) return area;
  // A sprite of 50 by 50 in 200 by 100 grows by min(4, 2) = 2 to 100 by 100. The pivot then
  // divides the 100 units left over.
  Vec2 size = shown->Size() * std::min(area.width / shown->area.width, area.height / shown->area.height);
  Vec2 pivot = node->GetRect()->Pivot();
  return {area.x + (area.width - size.x) * pivot.x, area.y + (area.height - size.y) * pivot.y, size.x, size.y};
}

// Returns the box that is surely opaque, or an empty one. Its test for a partial fill must match
// the one in Brush.
Box2 Image::SolidPart(const Box2& area) const {
  const bool isCut = fill != ImageFill::All && fillAmount < 1;
  if (color->a < 1 || isCut || kind == ImageKind::Tiled) return {};
  const Ref<Sprite> shown = Shown();
  if (!shown || !shown->texture) return area;
  if (shown->solidFrom < 0) return {};
  const Vec4 cuts = kind == ImageKind::Framed ? shown->cuts : Vec4(0);
  const Vec2 size = shown->Size(), from(shown->solidFrom + 0.5f);  // smooth drawing mixes in half of the next pixel
  const Strip across(area.width, size.x, cuts.x, cuts.z), up(area.height, size.y, cuts.y, cuts.w);
  const Vec2 low(across.PlaceOf(from.x), up.PlaceOf(from.y));
  const Vec2 high(across.PlaceOf(size.x - from.x), up.PlaceOf(size.y - from.y));
  return {area.x + low.x, area.y + low.y, high.x - low.x, high.y - low.y};
}

void Image::Build(GraphicMesh& mesh) {
  Box2 area = DrawnArea();
  mesh.solid = SolidPart(area);
  Brush brush(mesh, *this, area);
  Ref<Sprite> shown = Shown();
  Ref<Texture> texture = shown ? shown->texture : nullptr;
  mesh.Use(texture);
  if (!texture || texture->width <= 0 || texture->height <= 0) return brush.Add(area, {0, 0, 1, 1});

  Vec2 scale = Vec2(1) / Vec2(texture->width, texture->height);
  const Box2& from = shown->area;
  // Turns pixels within the sprite into fractions of the texture: 0 to 32 in a sprite at 64 of a
  // 256 wide texture starts at 0.25 and is 0.125 wide.
  auto part = [&](float x, float y, float right, float top) {
    return Box2{(from.x + x) * scale.x, (from.y + y) * scale.y, (right - x) * scale.x, (top - y) * scale.y};
  };
  if (kind == ImageKind::Tiled && from.width * from.height > 0 &&
      area.width * area.height / (from.width * from.height) < kMostTiles) {
    for (float y = 0; y < area.height; y += from.height)
      for (float x = 0; x < area.width; x += from.width) {
        // The last tiles are cut, not squeezed: 250 units with a 100 wide sprite give 100, 100 and
        // 50.
        float width = std::min(from.width, area.width - x), height = std::min(from.height, area.height - y);
        brush.Add({area.x + x, area.y + y, width, height}, part(0, 0, width, height));
      }
  } else if (kind == ImageKind::Framed && shown->cuts != Vec4(0)) {
    Strip across(area.width, from.width, shown->cuts.x, shown->cuts.z);
    Strip up(area.height, from.height, shown->cuts.y, shown->cuts.w);
    // Sections without width or height need no check here, because Brush::Add drops them.
    for (int y = 0; y < 3; ++y)
      for (int x = 0; x < 3; ++x)
        brush.Add({area.x + across.places[x], area.y + up.places[y], across.places[x + 1] - across.places[x],
                      up.places[y + 1] - up.places[y]},
            part(across.pixels[x], up.pixels[y], across.pixels[x + 1], up.pixels[y + 1]));
  } else {
    // Also draws sprites with too many tiles and framed ones without borders.
    brush.Add(area, part(0, 0, from.width, from.height));
  }
}

bool Image::Meets(Vec2 point) {
  Ref<Sprite> shown = Shown();
  if (hitAlpha <= 0 || !shown || !shown->texture) return true;
  Box2 area = DrawnArea();
  if (!area.Contains(point)) return false;
  bool framed = kind == ImageKind::Framed;
  // Cuts of 0 leave Strip with just its middle section, which is a plain stretch.
  Vec4 cuts = framed ? shown->cuts : Vec4(0);
  Vec2 at = point - Vec2(area.x, area.y);
  // The lower limit of 1 avoids dividing by an empty size.
  if (kind == ImageKind::Tiled) at = glm::mod(at, glm::max(shown->Size(), 1.0f));
  else
    at = {Strip(area.width, shown->area.width, cuts.x, cuts.z).PixelAt(at.x),
        Strip(area.height, shown->area.height, cuts.y, cuts.w).PixelAt(at.y)};
  return shown->PixelAt(int(at.x), int(at.y)).a >= hitAlpha;
}

void RawImage::Build(GraphicMesh& mesh) {
  if (!texture) return;
  mesh.Use(texture);
  Vec4 p = part;
  Box2 area = node->GetRect()->Area();
  if (!texture->repeats && p.x < p.z && p.y < p.w) {  // the picture ends at the texture's edges
    // A part from -0.5 to 1.5 on 200 units has a scale of 100, so the picture covers the middle
    // 100 units and the rest stays empty.
    const Vec4 seen(glm::clamp(Vec2(p), 0.0f, 1.0f), glm::clamp(Vec2(p.z, p.w), 0.0f, 1.0f));
    const Vec2 scale(area.width / (p.z - p.x), area.height / (p.w - p.y));
    area = {area.x + (seen.x - p.x) * scale.x, area.y + (seen.y - p.y) * scale.y, (seen.z - seen.x) * scale.x,
        (seen.w - seen.y) * scale.y};
    p = seen;
  }
  mesh.AddQuad(area, {p.x, p.y, p.z - p.x, p.w - p.y}, color);
}
Vec2 RawImage::PreferredSize() { return texture ? Vec2(texture->width, texture->height) : Vec2(0); }
