#include "packer/pictures/icon.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <memory>
#include <stdexcept>

#include "base/variant.h"

std::string_view TintOf(std::string_view material) {
  static constexpr std::pair<std::string_view, std::string_view> tints[] = {
      {"iron", "#DCE3E6"}, {"gold", "#F3C766"}, {"wood", "#E2B483"}, {"herb", "#CBE29A"}, {"cloth", "#E6B7A4"},
      {"jade", "#C4EBD6"}, {"paper", "#F2E6C8"}, {"water", "#A9D3E6"}, {"none", "#EDE2C6"}};
  for (auto& [name, tint] : tints) if (name == material) return tint;
  return {};
}

static std::string AtTheFoot(std::string_view tint) {  // 74 % of it, and the rest a dark blue
  Color color;
  Parse(tint, color);
  auto mix = [](float part, float dark) { return int(std::lround(part * 255 * 0.74f + dark * 0.26f)); };
  char text[8];
  std::snprintf(text, sizeof text, "#%02X%02X%02X", mix(color.r, 26), mix(color.g, 40), mix(color.b, 51));
  return text;
}

static std::string Painted(const std::string& drawing, const std::string& paint) { return ReplaceAll(drawing, "currentColor", paint); }

Ref<Texture> DrawIcon(std::string drawing, std::string_view tint, int size) {
  const std::string document = Format(
      "<svg xmlns='http://www.w3.org/2000/svg' viewBox='-8 -3 528 528'>"
      "<linearGradient id='tint' gradientUnits='userSpaceOnUse' x1='0' y1='30' x2='0' y2='490'>"
      "<stop offset='0' stop-color='{0}'/><stop offset='1' stop-color='{1}'/></linearGradient>"
      "<g transform='translate(0 14)' opacity='.5'>{2}</g>{3}</svg>",
      {tint, AtTheFoot(tint), Painted(drawing, "#0B1218"), Painted(drawing, "url(#tint)")});

  using Handle = std::unique_ptr<RsvgHandle, decltype(&g_object_unref)>;
  Handle handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(document.data()), document.size(), nullptr), g_object_unref);
  std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size, size), cairo_surface_destroy);
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> pen(cairo_create(surface.get()), cairo_destroy);
  const RsvgRectangle all{0, 0, double(size), double(size)};
  if (!handle || !rsvg_handle_render_document(handle.get(), pen.get(), &all, nullptr)) throw std::runtime_error("the drawing is damaged");
  cairo_surface_flush(surface.get());

  Ref<Texture> icon = Texture::Make(size, size);
  const unsigned char* data = cairo_image_surface_get_data(surface.get());
  const int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      uint32_t pixel;  // alpha, red, green, blue; multiplied by alpha
      std::copy_n(data + (size - 1 - y) * stride + x * 4, 4, reinterpret_cast<unsigned char*>(&pixel));
      const uint32_t alpha = pixel >> 24;
      uint8_t* to = &icon->pixels[(size_t(y) * size + x) * 4];
      for (int part = 0; part < 3; ++part)
        to[part] = alpha ? uint8_t(std::min(255u, ((pixel >> (16 - part * 8) & 255) * 255 + alpha / 2) / alpha)) : 0;
      to[3] = uint8_t(alpha);
    }
  return icon;
}
