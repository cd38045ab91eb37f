#pragma once
#include <vector>

#include "base/math.h"
#include "platform/assets/asset.h"

// A picture for drawing: four bytes per pixel (red, green, blue, alpha; not premultiplied), the lowest row first. Code
// may write pixels; Changed() sends them to the graphics card before the next drawing.
//
// A texture from a bundle keeps the smaller file and decodes its pixels when they are needed. They are freed once the
// card has them. If `decodesLater` is set, a worker decodes them while drawing goes on.
class Texture : public Asset {
 public:
  static inline bool decodesLater = false;
  bool HasPixels() const;   // starts decoding if they are missing
  bool IsComing() const;    // true while a worker decodes it
  void WaitForPixels() const;
  void SentPixels() const;  // for the device: the card has the pixels, so they may be freed
  int width = 0, height = 0;
  bool smooth = true;    // blend neighbouring pixels
  bool repeats = false;  // false: the edge pixels continue outside
  bool mipmaps = false;
  bool alphaOnly = false;  // one byte per pixel: the alpha of white, for the letters of texts
  mutable std::vector<uint8_t> pixels;

  static Ref<Texture> Make(int width, int height, Color color = {0, 0, 0, 0});
  Color PixelAt(int x, int y) const;  // transparent outside
  void Load(std::string data) override;  // `data` is what Save returned
  static std::string Save(const Texture& texture);  // one byte (1 smooth, 2 repeats, 4 mipmaps), then a WebP file
  void Changed() { Changed(0, height); }
  void Changed(int firstRow, int endRow);  // only these rows are sent again
  int version = 1;  // tells the device whether its copy is old
  struct Rows {
    int first = 0, end = 0;
  };
  mutable Rows unsent;  // the device empties it

 private:
  class Decoding;
  std::string file_;  // only for textures from bundles
  mutable Ref<Decoding> decoding_;
};

// A texture that a camera draws into. Its pixels are on the graphics card; GraphicsDevice::Read gets them.
class RenderTexture : public Texture {
 public:
  static Ref<RenderTexture> Make(int width, int height, int samples = 1);
  int samples = 1;
  // True: each view starts a new picture. False: views are drawn on top of each other, as in the player's picture.
  bool takesOneView = true;
};

// A part of a texture. Its borders (`cuts`) keep their width when the sprite is stretched.
class Sprite : public Asset {
 public:
  Ref<Texture> texture;
  Box2 area;  // in pixels, from the texture's lower left corner
  Vec4 cuts{0, 0, 0, 0};  // widths of the borders: left, bottom, right, top
  float solidFrom = -1;  // pixels from the edge beyond which the sprite is opaque; -1: it is transparent there, too
  Vec2 Size() const { return {area.width, area.height}; }
  Color PixelAt(int x, int y) const;  // from the sprite's lower left corner; transparent outside

  static Ref<Sprite> Make(Ref<Texture> texture);  // the whole texture
  void Load(std::string data) override;  // `data` is a SpriteData; a ReferenceScope finds the texture
};

// A sprite as bundles store it.
struct SpriteData {
  FIELD(std::string, Texture);
  FIELD(std::vector<float>, Area);  // x, y, width, height; empty: the whole texture
  FIELD(std::vector<float>, Cuts);  // left, bottom, right, top
  FIELD(float, SolidFrom, -1.0f);
};
