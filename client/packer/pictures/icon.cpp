/*
 * Colours the drawing of an icon by building an SVG document around it, which Draw then renders.
 * The drawing is used twice: below in a dark colour as rim or shadow, and on top with a gradient
 * from the tint to its darker shade.
 */
#include "packer/pictures/icon.h"

#include <cmath>
#include <cstdio>

#include "base/variant.h"
#include "packer/pictures/drawing.h"

// DrawIcon recognises "none" by its colour, so no other material may have the same one, or it
// would lose its rim.
static constexpr std::pair<std::string_view, std::string_view> tints[] = {{"iron", "#DCE3E6"}, {"gold", "#F3C766"},
    {"wood", "#E2B483"}, {"herb", "#CBE29A"}, {"cloth", "#E6B7A4"}, {"jade", "#C4EBD6"}, {"paper", "#F2E6C8"},
    {"water", "#A9D3E6"}, {"none", "#EDE2C6"}};

std::vector<std::string> Tints() {
  std::vector<std::string> names;
  for (auto& [name, tint] : tints) names.emplace_back(name);
  return names;
}

std::string_view TintOf(std::string_view material) {
  for (auto& [name, tint] : tints)
    if (name == material) return tint;
  return {};
}

// For "iron", red is 220, so the result is 220 * 0.74 + 26 * 0.26 = 169.56, rounded to 170 and
// written as AA.
static std::string AtTheFoot(std::string_view tint) {  // returns 74 % of the tint, mixed with a dark blue
  Color color;
  Parse(tint, color);
  auto mix = [](float part, float dark) { return int(std::lround(part * 255 * 0.74f + dark * 0.26f)); };
  char text[8];
  std::snprintf(text, sizeof text, "#%02X%02X%02X", mix(color.r, 26), mix(color.g, 40), mix(color.b, 51));
  return text;
}

static std::string Painted(const std::string& drawing, const std::string& paint) {
  return ReplaceAll(drawing, "currentColor", paint);
}

Ref<Texture> DrawIcon(std::string drawing, std::string_view tint, int size) {
  // Icons without a material are coloured by the screen, which would also colour the rim. So these get a soft shadow
  // instead.
  const char* around = tint == TintOf("none") ? "transform='translate(0 14)' opacity='.5'"
                                              : "stroke='#1A2833' stroke-width='36' stroke-linejoin='round'";
  // The view is 18 units larger than the drawing on each side, which is the half of the 36 wide
  // stroke that lies outside the shape. Without this, the rim of a drawing that fills its 512
  // units would be cut off.
  return Draw(Format("<svg xmlns='http://www.w3.org/2000/svg' viewBox='-18 -18 548 548'>"
                     "<linearGradient id='tint' gradientUnits='userSpaceOnUse' x1='0' y1='30' x2='0' y2='490'>"
                     "<stop offset='0' stop-color='{0}'/><stop offset='1' stop-color='{1}'/></linearGradient>"
                     "<g {2}>{3}</g>{4}</svg>",
                  {tint, AtTheFoot(tint), around, Painted(drawing, "#1A2833"), Painted(drawing, "url(#tint)")}),
      size, size);
}
