/*
 * Keeps pictures, decodes them from their stored WebP files and cuts sprites out of them. Load
 * takes the settings and the size from the file, and the pixels follow at once, on a worker or on
 * first use. HasPixels starts or checks a decoding without blocking when decodesLater is set,
 * while WaitForPixels finishes it on the calling thread and takes over its result. After
 * SentPixels has freed the pixels, the same path decodes them again from file_.
 */
#include "platform/draw/texture.h"

#include <cstring>
#include <stdexcept>

#include "platform/device/threads.h"
#include "platform/draw/compressed_texture.h"
#include "platform/draw/mesh.h"
#include "platform/draw/webp.h"

REGISTER(Texture);
REGISTER(Sprite);

Ref<Texture> Texture::Make(int width, int height, Color color) {
  Ref<Texture> made = New<Texture>();
  made->width = width;
  made->height = height;
  const uint32_t packed = PackColor(color);
  made->pixels.resize(size_t(width) * height * 4);
  if (packed)
    for (size_t i = 0; i < made->pixels.size(); i += 4) std::memcpy(&made->pixels[i], &packed, 4);
  return made;
}

// Widens the range that is still unsent: rows 2 to 5 and then 8 to 10 become 2 to 10, including
// the unchanged rows between. An empty range is replaced, or its 0 would pull in the rows from the
// bottom.
void Texture::Changed(int firstRow, int endRow) {
  ++version;
  bool none = unsent.first == unsent.end;
  unsent = {none ? firstRow : std::min(unsent.first, firstRow), none ? endRow : std::max(unsent.end, endRow)};
}

// ---- loading and saving

static std::string_view PictureIn(std::string_view file) { return file.substr(1); }  // without the settings byte

class Texture::Decoding : public Object {
 public:
  // The file belongs to the texture, which the caller must keep alive.
  explicit Decoding(std::string_view file) : file_(file) {}
  void Run() {  // decodes once, on the first thread that needs it
    // A worker and a waiting thread may both call Run. The second one waits here and then finds
    // the work done.
    std::scoped_lock hold(lock_);
    if (isDone_) return;
    Guarded([&] { ReadWebp(PictureIn(file_), read); });
    // Set after the pixels are complete, because IsDone is read without the lock.
    isDone_ = true;
  }
  bool IsDone() const { return isDone_; }
  Texture read;  // has no pixels if the file is damaged

 private:
  const std::string_view file_;
  std::mutex lock_;
  std::atomic<bool> isDone_ = false;
};

bool Texture::HasPixels() const {
  if (!pixels.empty() || file_.empty()) return true;
  if (!decoding_) {
    decoding_ = New<Decoding>(file_);
    // The task holds the texture as well, since the decoding only views the file inside it.
    if (decodesLater)
      WorkerPool::Shared().Run([self = Ref<const Texture>(this), decoding = decoding_] { decoding->Run(); });
  }
  if (decodesLater && !decoding_->IsDone()) return false;
  WaitForPixels();
  return true;
}
bool Texture::IsComing() const { return decodesLater && decoding_ && !decoding_->IsDone(); }
void Texture::WaitForPixels() const {
  if (!pixels.empty() || file_.empty()) return;
  if (!decoding_) decoding_ = New<Decoding>(file_);
  decoding_->Run();
  pixels = std::move(decoding_->read.pixels);
  decoding_ = nullptr;
}
void Texture::SentPixels() const {
  // Swapping with an empty vector gives the memory back, which clear() would not. A texture
  // without a file keeps its pixels, as nothing could restore them.
  if (!file_.empty()) std::vector<uint8_t>().swap(pixels);
}

Color Texture::PixelAt(int x, int y) const {
  WaitForPixels();
  // In a texture 4 pixels wide, (1, 2) is at (2 * 4 + 1) * 4 = 36. For coordinates outside, the
  // number is meaningless and the next line returns before it is used.
  size_t at = (size_t(y) * width + x) * (alphaOnly ? 1 : 4);
  if (x < 0 || y < 0 || x >= width || y >= height || at >= pixels.size()) return {0, 0, 0, 0};
  if (alphaOnly) return {1, 1, 1, pixels[at] / 255.0f};
  return {pixels[at] / 255.0f, pixels[at + 1] / 255.0f, pixels[at + 2] / 255.0f, pixels[at + 3] / 255.0f};
}

void Texture::Load(std::string data) {
  if (data.empty()) throw std::runtime_error("a texture without data");
  // The first byte holds the settings as bits: 5 means smooth with mipmaps, but not repeating.
  smooth = data[0] & 1;
  repeats = data[0] & 2;
  mipmaps = data[0] & 4;
  file_ = std::move(data);
  if (CompressedTexture::BlocksOf(*this)) ReadWebpSize(PictureIn(file_), *this);  // the pixels may never be needed
  else if (decodesLater && MainThread::IsCurrent()) {
    ReadWebpSize(PictureIn(file_), *this);
    HasPixels();
  } else ReadWebp(PictureIn(file_), *this);
  // Must follow the reading of the size, because it marks the rows from 0 to height.
  Changed();
}
std::string Texture::Save(const Texture& texture) {
  return char(texture.smooth | texture.repeats << 1 | texture.mipmaps << 2) + WriteWebp(texture);
}

Ref<RenderTexture> RenderTexture::Make(int width, int height, int samples) {
  Ref<RenderTexture> made = New<RenderTexture>();
  made->width = std::max(1, width);
  made->height = std::max(1, height);
  made->samples = samples;
  return made;
}

Ref<Sprite> Sprite::Make(Ref<Texture> texture) {
  Ref<Sprite> made = New<Sprite>();
  if (texture) made->area = {0, 0, float(texture->width), float(texture->height)};
  // The size has to be read before this line, which moves the texture away.
  made->texture = std::move(texture);
  return made;
}

Color Sprite::PixelAt(int x, int y) const {
  // Checks the sprite's own area first, so that neighbouring pictures in the same texture don't
  // show.
  if (!texture || x < 0 || y < 0 || x >= area.width || y >= area.height) return {0, 0, 0, 0};
  return texture->PixelAt(int(area.x) + x, int(area.y) + y);
}

void Sprite::Load(std::string data) {
  SpriteData sprite;
  MsgReader in(data);
  Read(in, sprite);
  texture = ReferenceScope::Get<::Texture>(sprite.Texture);
  if (sprite.Area.size() == 4) area = {sprite.Area[0], sprite.Area[1], sprite.Area[2], sprite.Area[3]};
  else if (texture) area = {0, 0, float(texture->width), float(texture->height)};
  solidFrom = sprite.SolidFrom;
  if (sprite.Cuts.size() == 4) cuts = {sprite.Cuts[0], sprite.Cuts[1], sprite.Cuts[2], sprite.Cuts[3]};
}
