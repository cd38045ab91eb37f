#pragma once
#include <vector>

#include "base/math.h"
#include "platform/assets/asset.h"

// A picture for drawing: four bytes a pixel (red, green, blue, alpha; straight alpha), the lowest
// row first. Code may write pixels; Changed() sends them to the screen before the next drawing.
//
// One from a bundle keeps the smaller file instead of its pixels: they are there from the first need until
// drawing has sent them. Where `decodesLater` is set, a worker decodes them, and drawing goes on without.
class Texture : public Asset {
 public:
  static inline bool decodesLater = false;
  bool HasPixels() const;     // asks for them where they are missing
  bool IsComing() const;      // a worker decodes it just now
  void WaitForPixels() const;
  void SentPixels() const;    // for drawing: they may go
  int width = 0, height = 0;
  bool smooth = true;    // blend between pixels
  bool repeats = false;  // otherwise the edge goes on
  bool mipmaps = false;
  bool alphaOnly = false;  // one byte a pixel instead: the alpha of white (the letters of texts)
  mutable std::vector<uint8_t> pixels;

  static Ref<Texture> Make(int width, int height, Color color = {0, 0, 0, 0});
  Color PixelAt(int x, int y) const;  // clear outside
  void Load(std::string_view data) override;       // as Save wrote it
  static std::string Save(const Texture& texture);  // a WebP file after one byte: 1 smooth, 2 repeats, 4 mipmaps
  void Changed() { Changed(0, height); }
  void Changed(int firstRow, int endRow);  // these rows alone: the others need not be sent again
  int version = 1;  // drawing compares it with what it has
  struct Rows {
    int first = 0, end = 0;
  };
  mutable Rows unsent;  // emptied by drawing

 private:
  class Decoding;
  std::string file_;  // of one from a bundle
  mutable Ref<Decoding> decoding_;
};

// A texture that a camera draws into; it has no pixels here, see GraphicsDevice::Read.
class RenderTexture : public Texture {
 public:
  static Ref<RenderTexture> Make(int width, int height, int samples = 1);
  int samples = 1;
  // each view starts it anew; otherwise they lie over one another, as in the player's picture
  bool takesOneView = true;
};

// A part of a texture, with the cuts that keep its frame unstretched.
class Sprite : public Asset {
 public:
  Ref<Texture> texture;
  Box2 area;               // in pixels of the texture, from its lower left corner
  Vec4 cuts{0, 0, 0, 0};   // left, bottom, right, top
  float solidFrom = -1;    // so far from its edges nothing is seen through it; -1: one sees through it there, too
  Vec2 Size() const { return {area.width, area.height}; }
  Color PixelAt(int x, int y) const;  // from the lower left corner of the sprite; clear outside

  static Ref<Sprite> Make(Ref<Texture> texture);  // all of it
  void Load(std::string_view data) override;      // a SpriteData; the texture is found through a ReferenceScope
};

// What a bundle holds of a sprite.
struct SpriteData {
  FIELD(std::string, Texture);
  FIELD(std::vector<float>, Area);  // x, y, width, height; empty: all of the texture
  FIELD(std::vector<float>, Cuts);  // left, bottom, right, top
  FIELD(float, SolidFrom, -1.0f);
};
