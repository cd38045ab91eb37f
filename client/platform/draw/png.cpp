/*
 * Converts between PNG bytes and RGBA pixels with libpng's simplified interface. Reading passes
 * through Begin, which checks the header and the size before memory for pixels is taken. The
 * negative row steps mean that a texture holds its bottom row first.
 */
#include "platform/draw/png.h"

#include <png.h>

#include <stdexcept>

// Limits the area, not the sides: 16384 x 4096 just passes.
static constexpr int mostPixels = 8192 * 8192;

static void Begin(std::string_view file, png_image& image) {
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
    throw std::runtime_error(std::string("damaged picture: ") + image.message);
  image.format = PNG_FORMAT_RGBA;
  if (uint64_t(image.width) * image.height > mostPixels) {
    // libpng cleans up by itself when its calls fail, but here the header was read successfully.
    png_image_free(&image);
    throw std::runtime_error("picture of more than 8192 x 8192 pixels");
  }
}

void ReadPng(std::string_view file, Texture& texture) {
  png_image image{};
  Begin(file, image);
  std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
  if (!png_image_finish_read(&image, nullptr, pixels.data(), -int(image.width) * 4, nullptr))
    throw std::runtime_error(std::string("damaged picture: ") + image.message);
  texture.width = int(image.width);
  texture.height = int(image.height);
  texture.pixels = std::move(pixels);
}

std::string WritePng(const Texture& texture, bool quickly) {
  std::vector<uint8_t> pixels = texture.pixels;
  if (texture.alphaOnly) {
    pixels.assign(texture.pixels.size() * 4, 255);
    // An alpha byte of 128 becomes white with that alpha: 255, 255, 255, 128.
    for (size_t i = 0; i < texture.pixels.size(); ++i) pixels[i * 4 + 3] = texture.pixels[i];
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.format = PNG_FORMAT_RGBA;
  image.width = texture.width;
  image.height = texture.height;
  if (quickly) image.flags |= PNG_IMAGE_FLAG_FAST;
  if (pixels.size() != PNG_IMAGE_SIZE(image)) throw std::runtime_error("a picture without all of its pixels");
  // An upper bound. Writing sets size to the real length, to which the file is then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string file(size, 0);
  if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), -texture.width * 4, nullptr))
    throw std::runtime_error(std::string("picture not written: ") + image.message);
  file.resize(size);
  return file;
}
