#include "base/math.h"

#include <cctype>
#include <cmath>

#include "base/text.h"

static float Degrees360(float radians) {
  float degrees = std::fmod(glm::degrees(radians), 360.0f);
  if (degrees < 0) degrees += 360;
  return degrees >= 359.9999f ? 0 : degrees;
}

Quat FromEuler(Vec3 degrees) {
  Vec3 half = glm::radians(degrees);
  return glm::angleAxis(half.y, Vec3(0, 1, 0)) * glm::angleAxis(half.x, Vec3(1, 0, 0)) *
      glm::angleAxis(half.z, Vec3(0, 0, 1));
}

Vec3 ToEuler(Quat rotation) {
  glm::mat3 m = glm::mat3_cast(rotation);  // m[column][row]
  float sinX = -m[2][1];
  if (std::abs(sinX) > 0.99999f)  // straight up or down: all of the turn is about y
    return {Degrees360(std::copysign(glm::half_pi<float>(), sinX)), Degrees360(std::atan2(-m[0][2], m[0][0])), 0};
  return {
      Degrees360(std::asin(sinX)), Degrees360(std::atan2(m[2][0], m[2][2])), Degrees360(std::atan2(m[0][1], m[1][1]))};
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  if (glm::dot(forward, forward) < 1e-12f) return {1, 0, 0, 0};
  Vec3 z = glm::normalize(forward), x = glm::cross(up, z);
  if (glm::dot(x, x) < 1e-10f) x = glm::cross(std::abs(z.y) > 0.9f ? Vec3(0, 0, z.y > 0 ? -1 : 1) : Vec3(0, 1, 0), z);
  x = glm::normalize(x);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Mat4 Placement(Vec3 position, Quat rotation, Vec3 scale) {
  Mat4 placed = glm::mat4_cast(rotation);
  placed[0] *= scale.x;
  placed[1] *= scale.y;
  placed[2] *= scale.z;
  placed[3] = Vec4(position, 1);
  return placed;
}

template <class V>
static void ParseNumbers(std::string_view text, V& value) {
  value = V(0);
  int index = 0;
  while (index < V::length() && !(text = Trim(text)).empty()) {
    const size_t end = std::min(text.find(' '), text.size());
    value[index++] = float(ParseDouble(text.substr(0, end)));
    text.remove_prefix(end);
  }
}
void Parse(std::string_view text, Vec2& value) { ParseNumbers(text, value); }
void Parse(std::string_view text, Vec3& value) { ParseNumbers(text, value); }
void Parse(std::string_view text, Vec4& value) { ParseNumbers(text, value); }
void Parse(std::string_view text, Quat& value) {
  Vec3 degrees;
  ParseNumbers(text, degrees);
  value = FromEuler(degrees);
}

void Parse(std::string_view text, Color& value) {
  text = Trim(text);
  if (text.starts_with('#')) text.remove_prefix(1);
  float parts[4] = {1, 1, 1, 1};
  for (size_t i = 0; i < 4 && i * 2 + 1 < text.size(); ++i) {
    auto digit = [&](char c) { return std::isdigit(uint8_t(c)) ? c - '0' : (std::tolower(c) - 'a' + 10) & 15; };
    parts[i] = float(digit(text[i * 2]) * 16 + digit(text[i * 2 + 1])) / 255.0f;
  }
  value = {parts[0], parts[1], parts[2], parts[3]};
}
