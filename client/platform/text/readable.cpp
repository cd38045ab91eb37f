/*
 * Shifts the brightness of colours until they can be read, up for cloth and down for paper.
 * OnCloth and OnPaper measure brightness on linear light rather than on the stored values, and
 * convert back at the end.
 */
#include "platform/text/readable.h"

#include <algorithm>
#include <cmath>

static Vec3 ToLight(const Color& color) { return glm::pow(Vec3(color.r, color.g, color.b), Vec3(2.2f)); }
static Color FromLight(Vec3 light, float opacity) {
  light = glm::pow(light, Vec3(1 / 2.2f));
  return {light.x, light.y, light.z, opacity};
}
static float Brightness(Vec3 light) { return glm::dot(light, Vec3(0.2126f, 0.7152f, 0.0722f)); }

Color OnCloth(const Color& color) {
  constexpr float least = 0.38f;
  const Vec3 light = ToLight(color);
  const float brightness = Brightness(light);
  if (brightness >= least) return color;
  // This share of white lands exactly on `least`: black gets 0.38 and becomes a grey of about
  // 0.64.
  return FromLight(glm::mix(light, Vec3(1), (least - brightness) / (1 - brightness)), color.a);
}

// Very pure colours become softer, like ink. The lightest greys, which stand out on cloth, become the darkest here.
Color OnPaper(const Color& color) {
  constexpr float most = 0.11f, purest = 0.55f, grey = 0.3f;
  const float purity = std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b});
  Color soft = color;
  // Pure red becomes about 0.685, 0.135, 0.135, whose spread is `purest`.
  if (purity > purest)
    for (float* part : {&soft.r, &soft.g, &soft.b}) *part = glm::mix(grey, *part, purest / purity);
  const Vec3 light = ToLight(soft);
  const float brightness = Brightness(light), over = brightness - most;
  if (over <= 0) return soft;
  // White has an `over` of 0.89 and comes out at a brightness near 0.03, while a grey just above
  // `most` stays close to it.
  return FromLight(light * ((most - over * (0.09f - 0.08f * purity)) / brightness), color.a);
}

bool IsLight(const Color& color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b > 0.5f; }
