/*
 * Converts between WebP files and the pixels of a texture with libwebp. Reading checks the size
 * first, then decodes straight into a buffer of that size and flips the rows on the way. Writing
 * flips a copy, so the texture stays unchanged, and encodes it into memory. Failures on both ways
 * throw.
 */
#include "platform/draw/webp.h"

#include <webp/decode.h>
#include <webp/encode.h>

#include <cstring>
#include <stdexcept>

static const uint8_t* Bytes(std::string_view file) { return reinterpret_cast<const uint8_t*>(file.data()); }

// Files start with the highest row, textures with the lowest.
static void TurnOver(std::vector<uint8_t>& pixels, int width, int height) {
  // Swaps rows from both ends towards the middle. With an odd height the middle row stays where it
  // is.
  const size_t row = size_t(width) * 4;
  for (int y = 0; y < height / 2; ++y)
    std::swap_ranges(&pixels[size_t(y) * row], &pixels[size_t(y) * row] + row, &pixels[size_t(height - 1 - y) * row]);
}

void ReadWebpSize(std::string_view file, Texture& texture) {  // the format allows up to 16383 pixels a side
  if (!WebPGetInfo(Bytes(file), file.size(), &texture.width, &texture.height))
    throw std::runtime_error("damaged picture");
  // Limits the area, not the sides: 16000 x 4000 passes. At four bytes per pixel, a buffer takes
  // 256 MB at most.
  if (int64_t(texture.width) * texture.height > 8192 * 8192)
    throw std::runtime_error("picture of more than 8192 x 8192 pixels");
}

void ReadWebp(std::string_view file, Texture& texture) {
  ReadWebpSize(file, texture);
  std::vector<uint8_t> pixels(size_t(texture.width) * texture.height * 4);
  WebPDecoderConfig config;
  if (!WebPInitDecoderConfig(&config)) throw std::runtime_error("picture not read");
  config.options.flip = 1;
  config.output.colorspace = MODE_RGBA;
  // The decoder writes into our vector and allocates no output of its own, so there is none to
  // free.
  config.output.is_external_memory = 1;
  config.output.u.RGBA = {pixels.data(), texture.width * 4, pixels.size()};
  if (WebPDecode(Bytes(file), file.size(), &config) != VP8_STATUS_OK) throw std::runtime_error("damaged picture");
  // Reached only after success, so a damaged file leaves the old pixels in place, though the size
  // may have changed.
  texture.pixels = std::move(pixels);
}

std::string WriteWebp(const Texture& texture, PictureKind kind) {
  constexpr int pace = 1;  // of 10; slower settings save a tenth at most
  const bool isDrawing = kind == PictureKind::Drawing;
  std::vector<uint8_t> pixels = texture.pixels;
  // Also refuses textures whose pixels were freed or hold only alpha.
  if (pixels.size() != size_t(texture.width) * texture.height * 4)
    throw std::runtime_error("a picture without all of its pixels");
  TurnOver(pixels, texture.width, texture.height);
  WebPConfig config;
  WebPPicture picture;
  WebPMemoryWriter writer;
  if (!WebPConfigPreset(&config, WEBP_PRESET_PICTURE, 90) || !WebPPictureInit(&picture))
    throw std::runtime_error("picture not written");
  if (isDrawing) WebPConfigLosslessPreset(&config, pace);
  config.exact = isDrawing;  // keeps the colours of transparent pixels, because they show at edges
  config.use_sharp_yuv = 1;
  // Lossless encoding works on ARGB, the lossy one on YUV, so this must agree with the preset.
  picture.use_argb = isDrawing;
  picture.width = texture.width;
  picture.height = texture.height;
  WebPMemoryWriterInit(&writer);
  picture.writer = WebPMemoryWrite;
  picture.custom_ptr = &writer;
  const bool isWritten =
      WebPPictureImportRGBA(&picture, pixels.data(), texture.width * 4) && WebPEncode(&config, &picture);
  std::string file(reinterpret_cast<const char*>(writer.mem), writer.size);
  WebPPictureFree(&picture);
  WebPMemoryWriterClear(&writer);
  // Throws only now, after the picture and the writer have been freed.
  return isWritten ? file : throw std::runtime_error("picture not written");
}
