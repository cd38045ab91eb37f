/*
 * Checks that Readable() turns a freely chosen colour into one that can be read on its background,
 * yet stays recognisable. Ink and thread, the usual text colours, tell it which background is
 * meant; contrast is then measured against paper and cloth.
 */
#include "platform/text/readable.h"

#include <gtest/gtest.h>

#include <cmath>

static Color Hex(std::string_view text) {
  Color color;
  Parse(text, color);
  return color;
}
// The contrast ratio of WCAG, from 1 for equal colours to 21 for black on white. It asks for at
// least 4.5 for normal text.
static float Contrast(const Color& a, const Color& b) {
  auto brightness = [](const Color& color) {
    auto light = [](float part) { return part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * light(color.r) + 0.7152f * light(color.g) + 0.0722f * light(color.b) + 0.05f;
  };
  return std::max(brightness(a), brightness(b)) / std::min(brightness(a), brightness(b));
}

TEST(Readable, StandsOutWhereItIs) {
  const Color ink = Hex("#2B2622"), thread = Hex("#EDE2C6"), paper = Hex("#F2E9D5"), cloth = Hex("#263A4A");
  const char* chosen[] = {"#00FF00", "#52EF16", "#7FFF00", "#FFFF00", "#FF6600", "#FF0000", "#FF00FF", "#9900FF",
      "#0000FF", "#00FFFF", "#FFFFFF", "#808080", "#000000"};
  for (const char* name : chosen) {
    const Color color = Hex(name), onPaper = Readable(color, ink);
    EXPECT_GE(Contrast(onPaper, paper), 4.5f) << name;
    EXPECT_GE(Contrast(Readable(color, thread), cloth), 4.5f) << name;
    EXPECT_EQ(Readable(onPaper, ink), onPaper) << name;
    EXPECT_FALSE(IsLight(onPaper)) << name;  // so the next colour that it gets is one for paper, too
    // Two different choices must not end up as the same colour on paper.
    for (const char* other : chosen)
      EXPECT_TRUE(other == name || Readable(Hex(other), ink) != onPaper) << name << " and " << other;
  }
  // Colours that are readable already must come back exactly as they were.
  for (const char* name : {"#A83325", "#1F6647", "#24608A", "#6B3F92", "#744E00", "#62584A"})
    EXPECT_EQ(Readable(Hex(name), ink), Hex(name)) << name;
  for (const char* name : {"#FFC46B", "#8FD6AE", "#8CC8EA", "#D3B0EE"})
    EXPECT_EQ(Readable(Hex(name), thread), Hex(name)) << name;
}
