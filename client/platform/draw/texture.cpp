#include "platform/draw/texture.h"

#include <cstring>
#include <stdexcept>

#include "platform/draw/mesh.h"
#include "platform/draw/png.h"

REGISTER(Texture);
REGISTER(Sprite);

Ref<Texture> Texture::Make(int width, int height, Color color) {
  Ref<Texture> made = New<Texture>();
  made->width = width, made->height = height;
  const uint32_t packed = PackColor(color);
  made->pixels.resize(size_t(width) * height * 4);
  if (packed)
    for (size_t i = 0; i < made->pixels.size(); i += 4) std::memcpy(&made->pixels[i], &packed, 4);
  return made;
}

void Texture::Changed(int firstRow, int endRow) {
  ++version;
  bool none = unsent.first == unsent.end;
  unsent = {none ? firstRow : std::min(unsent.first, firstRow), none ? endRow : std::max(unsent.end, endRow)};
}

Color Texture::PixelAt(int x, int y) const {
  size_t at = (size_t(y) * width + x) * (alphaOnly ? 1 : 4);
  if (x < 0 || y < 0 || x >= width || y >= height || at >= pixels.size()) return {0, 0, 0, 0};
  if (alphaOnly) return {1, 1, 1, pixels[at] / 255.0f};
  return {pixels[at] / 255.0f, pixels[at + 1] / 255.0f, pixels[at + 2] / 255.0f, pixels[at + 3] / 255.0f};
}

void Texture::Load(std::string_view data) {
  if (data.empty()) throw std::runtime_error("a texture without data");
  smooth = data[0] & 1, repeats = data[0] & 2, mipmaps = data[0] & 4;
  ReadPng(data.substr(1), *this);
  Changed();
}
std::string Texture::Save(const Texture& texture) {
  return char(texture.smooth | texture.repeats << 1 | texture.mipmaps << 2) + WritePng(texture);
}

Ref<RenderTexture> RenderTexture::Make(int width, int height, int samples) {
  Ref<RenderTexture> made = New<RenderTexture>();
  made->width = std::max(1, width), made->height = std::max(1, height), made->samples = samples;
  return made;
}

Ref<Sprite> Sprite::Make(Ref<Texture> texture) {
  Ref<Sprite> made = New<Sprite>();
  if (texture) made->area = {0, 0, float(texture->width), float(texture->height)};
  made->texture = std::move(texture);
  return made;
}

Color Sprite::PixelAt(int x, int y) const {
  if (!texture || x < 0 || y < 0 || x >= area.width || y >= area.height) return {0, 0, 0, 0};
  return texture->PixelAt(int(area.x) + x, int(area.y) + y);
}

void Sprite::Load(std::string_view data) {
  SpriteData sprite;
  MsgReader in(data);
  Read(in, sprite);
  texture = ReferenceScope::Get<::Texture>(sprite.Texture);
  if (sprite.Area.size() == 4) area = {sprite.Area[0], sprite.Area[1], sprite.Area[2], sprite.Area[3]};
  else if (texture) area = {0, 0, float(texture->width), float(texture->height)};
  if (sprite.Cuts.size() == 4) cuts = {sprite.Cuts[0], sprite.Cuts[1], sprite.Cuts[2], sprite.Cuts[3]};
}
