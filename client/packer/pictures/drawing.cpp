/*
 * Renders an SVG document with librsvg onto a cairo surface and converts the result into a
 * texture. Cairo's pixels start with the top row and have colours multiplied by alpha; the texture
 * gets the bottom row first, and plain colours in the order red, green, blue, alpha.
 */
#include "packer/pictures/drawing.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

Ref<Texture> Draw(const std::string& document, int width, int height) {
  using Handle = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;
  Handle handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(document.data()), document.size(), nullptr),
      g_object_unref);
  std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen(cairo_create(surface.get()), cairo_destroy);
  const RsvgRectangle all{0, 0, double(width), double(height)};
  // The handle is null if the document can't be parsed, so both failures end in the same
  // exception.
  if (!handle || !rsvg_handle_render_document(handle.get(), pen.get(), &all, nullptr))
    throw std::runtime_error("the drawing is damaged");
  // Cairo may hold back drawing until the flush, so it must come before the pixels are read.
  cairo_surface_flush(surface.get());

  Ref<Texture> picture = Texture::Make(width, height);
  const unsigned char* data = cairo_image_surface_get_data(surface.get());
  const int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      uint32_t pixel;  // alpha, red, green, blue; the colours are multiplied by alpha
      std::copy_n(data + (height - 1 - y) * stride + x * 4, 4, reinterpret_cast<unsigned char*>(&pixel));
      const uint32_t alpha = pixel >> 24;
      uint8_t* to = &picture->pixels[(size_t(y) * size_t(width) + size_t(x)) * 4];
      // Divides by alpha, rounded: a red of 64 at alpha 128 becomes (64 * 255 + 64) / 128 = 128.
      // Fully transparent pixels become black, since there is nothing to divide by.
      for (int part = 0; part < 3; ++part)
        to[part] = alpha ? uint8_t(std::min(255u, ((pixel >> (16 - part * 8) & 255) * 255 + alpha / 2) / alpha)) : 0;
      to[3] = uint8_t(alpha);
    }
  return picture;
}
